import { useLayoutEffect, useRef } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import type { ValueNotifier } from "../../platform/notifier.ts";
import { dragWith } from "../../ui/dragWith.ts";
import { frameOnScreen, wayOn } from "../../ui/standing.ts";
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

/** In parts of the picture. With Shift, the lower right corner alone goes there. */
const ways: Partial<Record<string, { x: number; y: number }>> = {
	ArrowLeft: { x: -0.02, y: 0 },
	ArrowRight: { x: 0.02, y: 0 },
	ArrowUp: { x: 0, y: -0.02 },
	ArrowDown: { x: 0, y: 0.02 },
};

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

	const press = (event: React.KeyboardEvent) => {
		const key = ways[event.key];
		const frame = picture.current;
		if (!key || !frame || event.ctrlKey || event.metaKey || event.altKey)
			return;
		event.preventDefault();
		const { standing } = frameOnScreen(frame);
		const corner = event.shiftKey ? { x: 1, y: 1 } : { x: 0, y: 0 };
		area.value = dragArea(
			area.value,
			wayOn(standing, corner) as CropHandle,
			wayOn(standing, key),
			ratio,
		);
		onChange(area.value);
	};
	const hold = (handle: CropHandle) => (down: React.PointerEvent) => {
		const frame = picture.current;
		if (!frame || !down.isPrimary) return;
		const from = area.value;
		frame.dataset.held = "";
		dragWith(down, frame, {
			slipPixels: 0,
			onMove: (x, y) => {
				area.value = dragArea(from, handle, { x, y }, ratio);
			},
			onEnd: () => {
				delete frame.dataset.held;
				if (area.value !== from) onChange(area.value);
			},
		});
	};
	return (
		<div ref={picture} className={styles.picture} data-crop>
			<div className={styles.shade} />
			{/* biome-ignore lint/a11y/useSemanticElements: no field set looks like a frame */}
			<div
				className={styles.frame}
				role="group"
				// biome-ignore lint/a11y/noNoninteractiveTabindex: keys move it
				tabIndex={0}
				aria-label={appStrings.crop}
				aria-keyshortcuts={Object.keys(ways)
					.flatMap((key) => [key, `Shift+${key}`])
					.join(" ")}
				onKeyDown={press}
				onPointerDown={hold({ x: 0, y: 0 })}
			>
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
