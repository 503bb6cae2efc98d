/*
 * Draws a photo with WebGL as a camera would see it, frame after frame. One effect builds a
 * MovingPhoto for the canvas and picture; the next gives it the depths and runs the animation
 * until something it depends on changes. A lost context raises losses, which replaces the canvas
 * and starts both over.
 */
import { useEffect, useRef, useState } from "react";
import {
	type CameraWay,
	isRound,
	viewOf,
} from "../../../engine/motion/cameraWay.ts";
import { MovingPhoto } from "../../../engine/motion/movingPhoto.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import styles from "./motion.module.css";
import type { MovablePhoto } from "./movablePhoto.ts";

interface MotionPreviewProps {
	photo: MovablePhoto;
	way: CameraWay;
	/** Stands still while the phone has better to do. */
	isResting: boolean;
	label: string;
}

const wayMs = 5000;

/** A photo with the camera on its way over it, again and again. */
export function MotionPreview({
	photo: { picture, depths },
	way,
	isResting,
	label,
}: MotionPreviewProps) {
	const canvas = useRef<HTMLCanvasElement>(null);
	const [moving, setMoving] = useState<MovingPhoto>();
	/** Each time the graphics side was lost. */
	const [losses, setLosses] = useState(0);

	// biome-ignore lint/correctness/useExhaustiveDependencies: another one begins anew
	useEffect(() => {
		const element = canvas.current;
		const gl = element?.getContext("webgl2", {
			alpha: false,
			antialias: false,
		});
		if (!element || !gl) return;
		// The count is also the canvas's key: a lost canvas would hand back the same dead context,
		// while a new element gets a fresh one.
		const lose = () => setLosses((before) => before + 1);
		element.addEventListener("webglcontextlost", lose);
		try {
			setMoving(new MovingPhoto(gl, picture));
		} catch (error) {
			logWarning("A photo can't be shown in motion", error);
		}
		return () => element.removeEventListener("webglcontextlost", lose);
	}, [picture, losses]);

	useEffect(() => {
		const element = canvas.current;
		if (!element || !moving) return;
		moving.setDepths(depths);
		const { width, height } = element;
		if (isResting) return;
		const began = performance.now();
		let frame = requestAnimationFrame(function draw(now) {
			// A frame's time can lie just before began, hence the floor of zero.
			const ways = Math.max(0, now - began) / wayMs;
			const gone = ways % 1;
			// Ways that isRound turns down run back every second time: after 6000 ms ways is 1.2,
			// so the view is at 0.8, while a round way is at 0.2.
			const isBack = !isRound(way) && Math.floor(ways) % 2 === 1;
			const view = viewOf(way, isBack ? 1 - gone : gone);
			moving.draw(view, { width, height, framebuffer: null });
			frame = requestAnimationFrame(draw);
		});
		return () => cancelAnimationFrame(frame);
	}, [moving, depths, way, isResting]);

	const { width, height } = sharpEnough(picture);
	return (
		<canvas
			key={losses}
			ref={canvas}
			className={styles.picture}
			width={width}
			height={height}
			role="img"
			aria-label={label}
		/>
	);
}

/** The screen shows no more, however it is held, and has less to draw. */
function sharpEnough({ width, height }: ImageBitmap) {
	const [long, short] = [Math.max(width, height), Math.min(width, height)];
	const { width: across, height: down } = window.screen;
	const density = window.devicePixelRatio;
	// A photo of 4000 × 3000 on a screen of 400 × 800 at density 3 gets 0.27 from the 1080 limit,
	// the least of the four, and so becomes 1080 × 810.
	const scale = Math.min(
		1,
		1080 / long,
		(Math.max(across, down) * density) / long,
		(Math.min(across, down) * density) / short,
	);
	return {
		width: Math.round(width * scale),
		height: Math.round(height * scale),
	};
}
