import { useLayoutEffect, useRef } from "react";
import type { ValueNotifier } from "../../../../platform/notifier.ts";
import { dragWith } from "../../../../ui/dragWith.ts";
import styles from "./geometry.module.css";

/** What is stretched: the middle in fractions of the photo, half axes by its width. */
export interface StretchArea {
	x: number;
	y: number;
	across: number;
	down: number;
	angle: number;
}

/** Bands reach from edge to edge; only ovals can be turned. */
export type StretchShape = "round" | "oval" | "rows" | "columns";

interface StretchFrameProps {
	area: ValueNotifier<StretchArea>;
	shape: StretchShape;
	onMove: () => void;
	/** The finger is up. */
	onEnd: () => void;
}

const smallest = 0.04;

/** A frame on the photo: one finger moves it, another place of it makes it larger and turns it. */
export function StretchFrame({
	area,
	shape,
	onMove,
	onEnd,
}: StretchFrameProps) {
	const layer = useRef<HTMLDivElement>(null);
	const frame = useRef<HTMLDivElement>(null);
	useLayoutEffect(() => {
		const show = () => {
			const { x, y, across, down, angle } = area.value;
			const style = frame.current?.style;
			const { clientWidth = 1, clientHeight = 1 } = layer.current ?? {};
			if (!style) return;
			const isRows = shape === "rows";
			const isColumns = shape === "columns";
			style.left = isRows ? "50%" : `${x * 100}%`;
			style.top = isColumns ? "50%" : `${y * 100}%`;
			style.width = isRows ? "100%" : `${across * 200}%`;
			style.height = isColumns
				? "100%"
				: `${((down * clientWidth) / clientHeight) * 200}%`;
			style.rotate = `${angle}rad`;
		};
		show();
		return area.listen(show);
	}, [area, shape]);

	const move = (event: React.PointerEvent) => {
		const from = area.value;
		dragWith(event, layer.current, {
			onMove(x, y) {
				const inside = (at: number) => Math.max(0, Math.min(1, at));
				area.value = {
					...from,
					x: inside(from.x + x),
					y: inside(from.y + y),
				};
				onMove();
			},
			onEnd,
		});
	};
	const resize = (event: React.PointerEvent) => {
		const from = area.value;
		const box = layer.current?.getBoundingClientRect();
		if (!box) return;
		const hold = ({
			clientX,
			clientY,
		}: {
			clientX: number;
			clientY: number;
		}) => {
			const x = clientX - box.left - from.x * box.width;
			const y = clientY - box.top - from.y * box.height;
			return { x, y, far: Math.hypot(x, y), angle: Math.atan2(y, x) };
		};
		const start = hold(event);
		dragWith(event, layer.current, {
			onMove(_x, _y, event) {
				const now = hold(event);
				const way =
					shape === "rows"
						? now.y / start.y
						: shape === "columns"
							? now.x / start.x
							: now.far / start.far;
				const grown = (half: number) =>
					Math.max(smallest, half * Math.abs(way));
				area.value = {
					...from,
					across: grown(from.across),
					down: grown(from.down),
					angle:
						shape === "oval"
							? from.angle + now.angle - start.angle
							: from.angle,
				};
				onMove();
			},
			onEnd,
		});
	};
	return (
		<div ref={layer} className={styles.layer}>
			<div
				ref={frame}
				className={styles.frame}
				data-shape={shape}
				data-one-finger
				onPointerDown={move}
			>
				<span className={styles.handle} onPointerDown={resize} />
			</div>
		</div>
	);
}
