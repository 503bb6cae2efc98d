import { useEffect, useEffectEvent, useRef, useState } from "react";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { startBackdropEngine } from "../../../../native/backdropEngine.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { ProgressRing } from "../../../../ui/components/ProgressRing.tsx";
import { Spinner } from "../../../../ui/components/Spinner.tsx";
import { useValue } from "../../../../ui/useNotifier.ts";
import { followPictureInSight } from "../../clipJobs/pictureInSight.ts";
import { isPicture } from "../../timeline/edits/adoptVersion.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import type { Backdrop } from "./backdrop.ts";
import { GreenRoom } from "./greenRoom.ts";
import styles from "./ReplacedWall.module.css";

interface ReplacedWallProps {
	clip: TimelineItem;
	behind: Backdrop;
	onFailure: (error: unknown) => void;
}

/** The picture at the playhead as it would be before another background. */
export function ReplacedWall({ clip, behind, onFailure }: ReplacedWallProps) {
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
	const [loaded, setLoaded] = useState(1);
	const fail = useEffectEvent(onFailure);
	useEffect(() => {
		if (isPlaying) return;
		const ready = createImageBitmap(behind.picture).then((picture) =>
			engine.calls.setBackdrop(picture),
		);
		return followPictureInSight(session, clip, async (seen, isWanted) => {
			try {
				await ready;
				const subject = await room.before(seen, setLoaded);
				const drawn = await engine.calls.replaceWall(subject);
				if (!isWanted()) return;
				draw(canvas.current, drawn);
				setDrawn(true);
			} catch (error) {
				if (isWanted()) fail(error);
			}
		});
	}, [session, engine, room, clip, behind, isPlaying]);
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

function draw(canvas: HTMLCanvasElement | null, picture: ImageBitmap): void {
	if (!canvas) return;
	canvas.width = picture.width;
	canvas.height = picture.height;
	canvas.getContext("bitmaprenderer")?.transferFromImageBitmap(picture);
}
