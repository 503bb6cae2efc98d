import { useEffect, useRef } from "react";
import { activeCompositorEngine } from "../native/compositorEngine.ts";
import { localBase } from "../platform/files/localFiles.ts";
import { logWarning } from "../platform/log/appLog.ts";
import { OrderedTaskQueue } from "../platform/orderedTaskQueue.ts";
import styles from "./ClipPicture.module.css";

/** One after the other: what plays meanwhile needs the phone more. */
const drawings = new OrderedTaskQueue();

const mostPixels = 240 * 320;

export interface ClipPictureProps {
	/** Of a video or photo in the app's files. */
	path: string;
	timeSec?: number;
	/** Left, top, right and bottom of what the film shows of it, as shares; else its middle. */
	crop?: readonly [number, number, number, number];
}

/** A small picture of a video or photo; fills its parent. */
export function ClipPicture({ path, timeSec = 0, crop }: ClipPictureProps) {
	const canvas = useRef<HTMLCanvasElement>(null);
	useEffect(() => {
		let isWanted = true;
		const draw = async () => {
			const engine = isWanted && activeCompositorEngine();
			if (!engine) return;
			const picture = await engine.pictureAt(
				localBase + path,
				timeSec,
				mostPixels,
			);
			const target = canvas.current;
			if (!isWanted || !target) return picture.close();
			target.width = picture.width;
			target.height = picture.height;
			target.getContext("bitmaprenderer")?.transferFromImageBitmap(picture);
		};
		drawings
			.enqueueSerialTask(draw)
			.catch((error) => logWarning(`No picture of ${path}`, error));
		return () => {
			isWanted = false;
		};
	}, [path, timeSec]);
	const [left, top, right, bottom] = crop ?? [0, 0, 1, 1];
	return (
		<canvas
			ref={canvas}
			className={styles.picture}
			style={{ objectPosition: `${place(left, right)} ${place(top, bottom)}` }}
			aria-hidden
		/>
	);
}

/** Where a part lies between the two ends of a side that it does not fill. */
const place = (from: number, to: number) =>
	to - from < 1 ? `${(100 * from) / (1 - to + from)}%` : "50%";
