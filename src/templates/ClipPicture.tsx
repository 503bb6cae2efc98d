import { useEffect, useRef } from "react";
import { activeCompositorEngine } from "../native/compositorEngine.ts";
import { localBase } from "../platform/files/localFiles.ts";
import { logWarning } from "../platform/log/appLog.ts";
import { OrderedTaskQueue } from "../platform/orderedTaskQueue.ts";
import styles from "./ClipPicture.module.css";

/** One after the other: what plays meanwhile needs the phone more. */
const drawings = new OrderedTaskQueue();

const mostPixels = 240 * 320;

interface ClipPictureProps {
	/** Of a video or photo in the app's files. */
	path: string;
	timeSec?: number;
}

/** A small picture of a video or photo; fills its parent. */
export function ClipPicture({ path, timeSec = 0 }: ClipPictureProps) {
	const canvas = useRef<HTMLCanvasElement>(null);
	useEffect(() => {
		let isWanted = true;
		const draw = async () => {
			const engine = isWanted && activeCompositorEngine();
			if (!engine) return;
			const picture = await engine.compositorPictureAt(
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
	return <canvas ref={canvas} className={styles.picture} aria-hidden />;
}
