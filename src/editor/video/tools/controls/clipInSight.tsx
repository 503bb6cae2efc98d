import { type ComponentType, useEffect, useRef } from "react";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import { useKeepsOnLeave } from "../../../tools/useKeepsOnLeave.ts";
import { isAtServer } from "../../clipJobs/isAtServer.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { isItemAt } from "../../timeline/tracks/isItemAt.ts";
import { videoClipAtTime } from "../../timeline/tracks/mainTrack.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { selectionOf } from "../selection.ts";

/** A panel that begins anew with each clip that the playhead reaches (see `useClipInSight`). */
export const withClipInSight = (Panel: ComponentType): ComponentType =>
	function PanelOfClipInSight() {
		const { toolbox, selectedId } = useEditorSession();
		const clipId = useClipInSight();
		const hasGoneOn = useRef(false);
		useEffect(
			() =>
				selectedId.listen(() => {
					hasGoneOn.current = true;
				}),
			[selectedId],
		);
		// Whoever has gone on is done with the clips before: a tap on one must not undo them.
		useKeepsOnLeave(toolbox, () => hasGoneOn.current);
		return <Panel key={clipId} />;
	};

/**
 * Lets an open tool go on to the clip of the main track that the playhead reaches, and names
 * it. What was done to the clips before stays a part of the same trial.
 */
export function useClipInSight(): string | undefined {
	const session = useEditorSession();
	useEffect(() => followClipInSight(session), [session]);
	return useValue(session.selectedId);
}

/** Fingers that move the film there hold nothing of the panel. */
const elsewhere = "[data-timeline], [data-controls]";

function followClipInSight(session: EditorSession): () => void {
	const { playback, project, selectedId } = session;
	/** What a finger is changing stays under it while the film plays on. */
	let isHeld = false;
	const follow = () => {
		const { videoClips } = project.value;
		const clip = videoClips.find(({ clipId }) => clipId === selectedId.value);
		const timeSec = playback.chosenSec;
		// A clip before the playhead was selected at its last moment.
		const pixel = 1 / session.pixelsPerSecond;
		if (!clip || isHeld || isItemAt(clip, timeSec, pixel)) return;
		const here = videoClipAtTime(videoClips, timeSec);
		if (here && canBeChanged(session, here)) selectedId.value = here.clipId;
	};
	const stop = new AbortController();
	const options = { capture: true, signal: stop.signal };
	const hold = ({ type, target }: Event) => {
		const isPanel = !(target as Element).closest(elsewhere);
		isHeld = type === "pointerdown" && isPanel;
	};
	for (const type of ["pointerdown", "pointerup", "pointercancel"])
		window.addEventListener(type, hold, options);
	const stopFollowing = playback.playhead.listen(follow);
	return () => {
		stopFollowing();
		stop.abort();
	};
}

/** A photo has no sound, for one. */
function canBeChanged(
	{ project, projectFolder, toolbox }: EditorSession,
	{ clipId }: TimelineItem,
): boolean {
	const tool = toolbox.open.value;
	if (tool?.makesVersion && isAtServer(projectFolder, clipId)) return false;
	return tool?.worksOn?.includes(selectionOf(project.value, clipId)) ?? true;
}
