/*
 * Paints the running voice recording on a canvas as a rounded block with level bars. The effect
 * sets the canvas up for each take and repaints it whenever the playhead moves; the right edge
 * stands for the playhead, so the block grows to the left.
 */
import { useLayoutEffect, useRef } from "react";
import { useValue } from "../../../ui/useNotifier.ts";
import { laneHeight } from "../timeline/tracks/trackGroups.ts";
import type { TimelineStage } from "./stage/timelineStage.ts";
import { pixelRatio } from "./strips/stretchCanvas.ts";
import styles from "./Timeline.module.css";

const levelsPerSecond = 50;

/** The voice that is being recorded grows up to the playhead, as loud as it is spoken. */
export function RunningTake({
	stage,
	lane,
}: {
	stage: TimelineStage;
	lane: number;
}) {
	const { voiceOver, playback } = stage.session;
	const canvas = useRef<HTMLCanvasElement>(null);
	const take = useValue(voiceOver.take);
	useLayoutEffect(() => {
		const context = canvas.current?.getContext("2d");
		if (!take || !context) return;
		const width = stage.width / 2;
		// Setting the size also resets the context's transform, so the scale below does not add up
		// over several takes.
		context.canvas.width = width * pixelRatio;
		context.canvas.height = laneHeight * pixelRatio;
		context.scale(pixelRatio, pixelRatio);
		const paint = () => {
			const { pixelsPerSecond } = stage;
			const grown = (playback.playhead.value - take.startSec) * pixelsPerSecond;
			// A take longer than the canvas is cut off at its left edge.
			const left = Math.max(0, width - grown);
			context.clearRect(0, 0, width, laneHeight);
			context.fillStyle = "#ff6e714d";
			context.beginPath();
			context.roundRect(left, 0, width - left, laneHeight, 6);
			context.fill();
			context.fillStyle = "#ffffffd9";
			for (let x = left; x < width; x += 2) {
				// With a width of 200, 300 pixels grown and 50 pixels per second, x = 0 is second
				// 2 of the take, thus level 100.
				const sec = (x - (width - grown)) / pixelsPerSecond;
				const level = take.levels[Math.floor(sec * levelsPerSecond)] ?? 0;
				// The cube lowers quiet levels far more than loud ones: 0.5 gives a tenth of the
				// lane's height, 1 gives 0.8 of it. Silence keeps a line of one pixel.
				const high = Math.max(1, 0.8 * laneHeight * level ** 3);
				context.fillRect(x, (laneHeight - high) / 2, 1.2, high);
			}
		};
		paint();
		return playback.playhead.listen(paint);
	}, [take, stage, playback]);
	// biome-ignore lint/correctness/useExhaustiveDependencies: another lane may lie out of sight
	useLayoutEffect(() => {
		canvas.current?.scrollIntoView({ block: "nearest" });
	}, [lane]);
	return (
		<canvas
			ref={canvas}
			className={styles.runningTake}
			style={{
				width: stage.width / 2,
				height: laneHeight,
				top: 5 + lane * laneHeight,
			}}
		/>
	);
}
