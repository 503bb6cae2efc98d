import { useEffect, useRef, useState } from "react";
import { startBackdropEngine } from "../../../../native/backdropEngine.ts";
import { logError } from "../../../../platform/log/appLog.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { Spinner } from "../../../../ui/components/Spinner.tsx";
import { useValue } from "../../../../ui/useNotifier.ts";
import { clipPictureAt } from "../../clipJobs/changePictures.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import type { Backdrop } from "./backdrop.ts";
import { GreenRoom } from "./greenRoom.ts";
import styles from "./ReplacedWall.module.css";

interface ReplacedWallProps {
	clip: TimelineItem;
	behind: Backdrop;
}

/** The picture at the playhead as it would be before another background. */
export function ReplacedWall({ clip, behind }: ReplacedWallProps) {
	const session = useEditorSession();
	const { playback } = session;
	const canvas = useRef<HTMLCanvasElement>(null);
	const [engine] = useState(startBackdropEngine);
	const [room] = useState(() => new GreenRoom());
	useEffect(
		() => () => {
			engine.end();
			room.end();
		},
		[engine, room],
	);
	const isPlaying = useValue(playback.isPlaying);
	const [isDrawn, setDrawn] = useState(false);
	useEffect(() => {
		if (isPlaying) return;
		let isWanted = true;
		let isBusy = false;
		let shownSec: number | undefined;
		const show = async () => {
			if (isBusy || !isWanted) return;
			const at = playback.playhead.value;
			if (at === shownSec) return;
			shownSec = at;
			isBusy = true;
			try {
				const played = Math.min(
					Math.max(0, at - clip.startSec),
					clip.durationSec,
				);
				const seen = await clipPictureAt(session, clip, played);
				const drawn = await engine.calls.replaceWall(await room.before(seen));
				if (!isWanted) return;
				draw(canvas.current, drawn);
				setDrawn(true);
			} catch (error) {
				if (isWanted) logError("The background can't be shown", error);
			} finally {
				isBusy = false;
			}
			void show();
		};
		void createImageBitmap(behind.picture)
			.then((picture) => engine.calls.setBackdrop(picture))
			.then(show);
		const stop = playback.playhead.listen(() => void show());
		return () => {
			isWanted = false;
			stop();
		};
	}, [session, playback, engine, room, clip, behind, isPlaying]);
	return (
		<>
			<canvas
				ref={canvas}
				className={styles.picture}
				data-drawn={isDrawn && !isPlaying}
			/>
			{!isDrawn && (
				<div className={styles.waiting}>
					<Spinner size={32} />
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
