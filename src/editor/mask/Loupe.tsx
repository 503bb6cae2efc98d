import { useEffect, useRef } from "react";
import { createPortal } from "react-dom";
import type { ValueNotifier } from "../../platform/notifier.ts";
import { drawStanding, frameOnScreen } from "../../ui/standing.ts";
import styles from "./Loupe.module.css";

/** Where a finger is, in pixels of the screen. */
export interface Spot {
	x: number;
	y: number;
	/** How thick its line is; a tap has none. */
	width?: number;
}

interface LoupeProps {
	spot: ValueNotifier<Spot | undefined>;
	/** Holds the pictures that lie over each other under the finger. */
	picture: () => Element | null;
}

const size = 160;
const magnification = 2;

/** Shows what a finger covers, beside the finger. */
export function Loupe({ spot, picture }: LoupeProps) {
	const glass = useRef<HTMLCanvasElement>(null);
	useEffect(() => {
		const show = () => {
			const canvas = glass.current;
			if (!canvas) return;
			const at = spot.value;
			canvas.hidden = !at;
			if (!at) return;
			const { left, top } = besideFinger(at);
			canvas.style.translate = `${left}px ${top}px`;
			magnify(canvas, at, picture()?.querySelectorAll("canvas") ?? []);
		};
		show();
		return spot.listen(show);
	}, [spot, picture]);
	const pixels = size * devicePixelRatio;
	return createPortal(
		<canvas
			ref={glass}
			className={styles.loupe}
			width={pixels}
			height={pixels}
			aria-hidden
			hidden
		/>,
		document.body,
	);
}

/** Above the finger to its right; never under it, and never outside of the screen. */
function besideFinger({ x, y }: Spot) {
	const left = Math.min(innerWidth - size - 115, x + 30);
	const top = Math.max(0, y - size - 30);
	const isUnderFinger = top + size > y - 20 && left < x + 20;
	return { top, left: isUnderFinger ? Math.max(0, x - size - 30) : left };
}

function magnify(
	canvas: HTMLCanvasElement,
	{ x, y, width }: Spot,
	pictures: Iterable<HTMLCanvasElement>,
): void {
	const context = canvas.getContext("2d");
	if (!context) return;
	const scale = magnification * devicePixelRatio;
	const middle = canvas.width / 2;
	context.fillStyle = "#000";
	context.fillRect(0, 0, canvas.width, canvas.height);
	for (const picture of pictures) {
		const place = frameOnScreen(picture);
		context.globalAlpha = Number(getComputedStyle(picture).opacity);
		drawStanding(context, picture, place.standing, {
			left: middle + (place.left - x) * scale,
			top: middle + (place.top - y) * scale,
			width: place.width * scale,
			height: place.height * scale,
		});
	}
	context.globalAlpha = 1;
	context.strokeStyle = "#fff";
	context.lineWidth = devicePixelRatio;
	context.beginPath();
	context.arc(middle, middle, ((width ?? 8) * scale) / 2, 0, 2 * Math.PI);
	context.stroke();
}
