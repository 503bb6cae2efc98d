import type { Trial } from "../../tools/tool.ts";
import type { PanelTool } from "../tools/tool.ts";
import { isolateItem } from "../trials/isolateItem.ts";
import type { EditorSession } from "./editorSession.ts";

/** Begins what an opened tool does to the film, with its item alone if it asks for that. */
export function beginToolTrial(session: EditorSession, tool: PanelTool): Trial {
	const id = session.selectedId.value;
	const { playback, isolations } = session;
	const isClip = (id?: string) =>
		session.project.value.videoClips.some(({ clipId }) => clipId === id);
	const isIsolated =
		tool.isolatesItem === "clips" ? isClip(id) : tool.isolatesItem;
	const isolated =
		isIsolated && id !== undefined
			? isolations.enqueueSerialTask(() => isolateItem(session, id))
			: undefined;
	session.beginTrial();

	const end = async (ended: Promise<void>) => {
		session.jobs.endToolWork();
		await Promise.all([
			ended,
			playback.stopPreviewPlayback({ restorePlayhead: true }),
			isolated && isolations.enqueueSerialTask(async () => (await isolated)()),
		]);
	};
	return {
		isChanged: session.isTrialChanged,
		keep: () => {
			// A tool that adds an item has selected it since, others have gone on to other clips.
			const now = session.selectedId.value;
			const changed = isClip(id) && isClip(now) ? now : (id ?? now);
			const label = [tool.editName ?? tool.name, changed].join(" ").trim();
			return end(session.keepTrial(label));
		},
		drop: () => end(session.dropTrial()),
	};
}
