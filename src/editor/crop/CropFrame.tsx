import { useLayoutEffect, useRef } from "react";
import type { ValueNotifier } from "../../platform/notifier.ts";
import styles from "./CropFrame.module.css";
import { type CropArea, type CropHandle, dragArea } from "./cropArea.ts";

interface CropFrameProps {
	/** Followed without rendering. */
	area: ValueNotifier<CropArea>;
	/** The shape to keep: width by height, in fractions of the picture. */
	ratio?: number;
	/** The finger is up. */
	onChange: (area: CropArea) => void;
}

const handles: readonly CropHandle[] = [
	{ x: -1, y: -1 },
	{ x: 0, y: -1 },
	{ x: 1, y: -1 },
	{ x: 1, y: 0 },
	{ x: 1, y: 1 },
	{ x: 0, y: 1 },
	{ x: -1, y: 1 },
	{ x: -1, y: 0 },
];

/** Lies over a whole picture: fingers draw the part that stays. */
export function CropFrame({ area, ratio, onChange }: CropFrameProps) {
	const picture = useRef<HTMLDivElement>(null);
	useLayoutEffect(() => {
		const show = () => {
			const { left, top, right, bottom } = area.value;
			const inset = [top, 1 - right, 1 - bottom, left]
				.map((side) => `${side * 100}%`)
				.join(" ");
			picture.current?.style.setProperty("--kept", inset);
		};
		show();
		return area.listen(show);
	}, [area]);

	const hold = (handle: CropHandle) => (down: React.PointerEvent) => {
		const frame = picture.current;
		if (!frame || !down.isPrimary) return;
		const box = frame.getBoundingClientRect();
		down.stopPropagation();
		const element = down.currentTarget as HTMLElement;
		element.setPointerCapture(down.pointerId);
		const from = area.value;
		frame.dataset.held = "";
		const stop = new AbortController();
		const move = ({ clientX, clientY }: PointerEvent) => {
			const x = (clientX - down.clientX) / box.width;
			const y = (clientY - down.clientY) / box.height;
			area.value = dragArea(from, handle, { x, y }, ratio);
		};
		const end = () => {
			stop.abort();
			delete frame.dataset.held;
			if (area.value !== from) onChange(area.value);
		};
		const { signal } = stop;
		element.addEventListener("pointermove", move, { signal });
		element.addEventListener("pointerup", end, { signal });
		element.addEventListener("pointercancel", end, { signal });
	};
	return (
		<div ref={picture} className={styles.picture}>
			<div className={styles.shade} />
			<div className={styles.frame} onPointerDown={hold({ x: 0, y: 0 })}>
				{handles.map((handle) => (
					<span
						key={`${handle.x} ${handle.y}`}
						className={styles.handle}
						data-x={handle.x}
						data-y={handle.y}
						onPointerDown={hold(handle)}
					/>
				))}
			</div>
		</div>
	);
}
