/*
 * Shows the paused picture with another backdrop, or an effect such as a trail, around its
 * subject. Each picture that `followPictureInSight` hands over is turned as it stands in the film
 * and goes through the GreenRoom; for a backdrop, the subject that comes out goes on to the
 * backdrop engine. The result lands on a canvas, which counts as not drawn while the film plays.
 * Engine and room are made once and end with the component.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import {
	type Around,
	trailSec,
	trailStepSec,
} from "../../../../../engine/models/filmSubject/aroundSubject.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { startBackdropEngine } from "../../../../native/backdropEngine.ts";
import {
	isPicture,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { ProgressRing } from "../../../../ui/components/ProgressRing.tsx";
import { Spinner } from "../../../../ui/components/Spinner.tsx";
import { pictureStanding, wayBack } from "../../../../ui/standing.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import { clipPictureAt } from "../../clipJobs/byPhone/changePictures.ts";
import { followPictureInSight } from "../../clipJobs/byPhone/pictureInSight.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { standingOf } from "../../timeline/canvas/clipStanding.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import type { Backdrop } from "./backdrop.ts";
import { GreenRoom } from "./greenRoom.ts";
import styles from "./ReplacedWall.module.css";

interface ReplacedWallProps {
	clip: TimelineItem;
	/** What comes behind the subject, or around it. */
	scene: Backdrop | Around;
	onFailure: (error: unknown) => void;
}

/** The picture at the playhead as it would be with something else around its subject. */
export function ReplacedWall({ clip, scene, onFailure }: ReplacedWallProps) {
	const session = useEditorSession();
	const canvas = useRef<HTMLCanvasElement>(null);
	const [engine] = useState(startBackdropEngine);
	const [room] = useState(() => new GreenRoom(isPicture(clip)));
	useEffect(
		() => () => {
			engine.end();
			room.end();
		},
		[engine, room],
	);
	const isPlaying = useValue(session.playback.isPlaying);
	const [isDrawn, setDrawn] = useState(false);
	// Starts at 1, so the spinner is shown unless `onLoading` reports that something is still
	// being loaded.
	const [loaded, setLoaded] = useState(1);
	// The panel passes a new function at each render; as an effect event it doesn't start the
	// effect below again.
	const fail = useEffectEvent(onFailure);
	useEffect(() => {
		if (isPlaying) return;
		const redraw = async (seen: ImageBitmap): Promise<ImageBitmap> => {
			if (typeof scene === "string") {
				const timeSec = session.playback.playhead.value - clip.startSec;
				if (scene === "trail") await leaveTrail(session, clip, room, timeSec);
				return room.around(seen, scene, timeSec, {
					onLoading: setLoaded,
				});
			}
			// The backdrop has to be with the engine before a subject is put in front of it.
			await ready;
			const subject = await room.alone(seen, 0, {
				onLoading: setLoaded,
			});
			return engine.calls.replaceWall(subject, room.hasWall);
		};
		// The engine gets a copy, because the panel closes `scene.picture` itself when another is
		// chosen.
		const ready =
			typeof scene !== "string" &&
			createImageBitmap(scene.picture).then((picture) =>
				engine.calls.setBackdrop(picture),
			);
		return followPictureInSight(session, clip, async (seen, isWanted) => {
			try {
				const standing = standingOf(clip);
				const drawn = await redraw(pictureStanding(seen, standing));
				// Asked again after the wait, so a result that comes too late isn't drawn; a late
				// failure isn't reported either.
				if (!isWanted()) return;
				// What lies over a clip that is shown alone stands as that does.
				const isTurned = session.clipAlone.value !== undefined;
				draw(
					canvas.current,
					isTurned ? pictureStanding(drawn, wayBack(standing)) : drawn,
				);
				// It is never set back: later pictures replace the one before without a spinner in
				// between.
				setDrawn(true);
			} catch (error) {
				if (isWanted()) fail(error);
			}
		});
	}, [session, engine, room, clip, scene, isPlaying]);
	return (
		<>
			<canvas
				ref={canvas}
				className={styles.picture}
				data-drawn={isDrawn && !isPlaying}
			/>
			{!isDrawn && (
				<div className={styles.waiting}>
					{loaded < 1 ? (
						<ProgressRing
							value={loaded}
							size={64}
							label={appStrings.downloading}
						/>
					) : (
						<Spinner size={32} />
					)}
				</div>
			)}
		</>
	);
}

/** A single picture has no trail yet: those before it leave one. */
async function leaveTrail(
	session: EditorSession,
	clip: TimelineItem,
	room: GreenRoom,
	timeSec: number,
): Promise<void> {
	// Near the clip's start the trail is shorter, and at 0 the loop doesn't run at all.
	const from = Math.max(0, timeSec - trailSec);
	for (let before = from; before < timeSec; before += trailStepSec) {
		const picture = await clipPictureAt(session, clip, before);
		const shown = pictureStanding(picture, standingOf(clip));
		// Only what the room remembers counts, so the bitmap is closed at once. Waiting for each
		// keeps the pictures in the order of time.
		(await room.around(shown, "trail", before)).close();
	}
}

function draw(canvas: HTMLCanvasElement | null, picture: ImageBitmap): void {
	if (!canvas) return;
	canvas.width = picture.width;
	canvas.height = picture.height;
	// This takes the bitmap over instead of copying it, so `picture` can't be used afterwards.
	canvas.getContext("bitmaprenderer")?.transferFromImageBitmap(picture);
}
