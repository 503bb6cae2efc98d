import { type CSSProperties, useEffect, useRef, useState } from "react";
import type { ValueNotifier } from "../../../../platform/notifier.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import type { AreaAround } from "../../../expand/beyondSides.ts";
import { OnPicture } from "../../../tools/OnPicture.tsx";
import { followPictureInSight } from "../../clipJobs/byPhone/pictureInSight.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import styles from "./ClipInSight.module.css";

interface ClipInSightProps {
	clip: TimelineItem;
	/** Lies over the picture, exactly; for what a tool shows there. */
	place: ValueNotifier<HTMLElement | null>;
	/** Shows the picture, at its full size. */
	onShown: (canvas: HTMLCanvasElement) => void;
	/** What is seen around it, too, and lies below `place`; followed without rendering. */
	room?: ValueNotifier<AreaAround>;
}

/** A clip's whole picture at the playhead, wherever the film puts that clip. */
export function ClipInSight({ clip, place, onShown, room }: ClipInSightProps) {
	const session = useEditorSession();
	const canvas = useRef<HTMLCanvasElement>(null);
	const [ratio, setRatio] = useState<number>();
	const isPlaying = useValue(session.playback.isPlaying);
	const latest = useRef(onShown);
	latest.current = onShown;
	useEffect(() => {
		if (isPlaying) return;
		return followPictureInSight(session, clip, (seen, isWanted) => {
			const element = canvas.current;
			if (element && isWanted()) {
				element.width = seen.width;
				element.height = seen.height;
				element.getContext("2d")?.drawImage(seen, 0, 0);
				setRatio(seen.width / seen.height);
				latest.current(element);
			}
			seen.close();
		});
	}, [session, clip, isPlaying]);
	const frame = useRef<HTMLDivElement>(null);
	useEffect(() => {
		const show = () => {
			for (const [side, length] of Object.entries(room?.value ?? {}))
				frame.current?.style.setProperty(`--room-${side}`, `${length}`);
		};
		show();
		return room?.listen(show);
	});
	return (
		<OnPicture toolbox={session.toolbox}>
			<div
				ref={frame}
				className={styles.frame}
				data-hidden={isPlaying || !ratio}
				style={{ "--ratio": ratio } as CSSProperties}
			>
				<div className={styles.picture}>
					<canvas ref={canvas} />
					<div
						ref={(element) => {
							place.value = element;
						}}
						className={styles.place}
					/>
				</div>
			</div>
		</OnPicture>
	);
}
