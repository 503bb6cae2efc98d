/*
 * Shows the area of a stretch as a frame over the photo and lets a finger pull it. The `area`
 * notifier holds the state: a drag works out a new area with `pulled` and stores it there, and a
 * listener turns it into styles without a render. The caller hears of each move after the area has
 * been stored, and of the end of the drag.
 */
import { type PointerEvent, useLayoutEffect, useRef } from "react";
import type { ValueNotifier } from "../../../../platform/notifier.ts";
import { dragWith } from "../../../../ui/dragWith.ts";
import type { IconName } from "../../../../ui/icons/drawings.ts";
import { Icon } from "../../../../ui/icons/Icon.tsx";
import styles from "./geometry.module.css";
import {
	type Grip,
	gripsOf,
	pulled,
	type StretchArea,
	type StretchShape,
} from "./stretchArea.ts";

interface StretchFrameProps {
	area: ValueNotifier<StretchArea>;
	shape: StretchShape;
	onMove: () => void;
	/** The finger is up. */
	onEnd: () => void;
}

const icons: Readonly<Record<Grip, IconName>> = {
	top: "panHorizontal",
	bottom: "panHorizontal",
	left: "panHorizontal",
	right: "panHorizontal",
	turn: "rotate",
	middle: "panOmnidirectional",
};

/** A frame on the photo, with handles that make it higher and wider, turn it and move it. */
export function StretchFrame({
	area,
	shape,
	onMove,
	onEnd,
}: StretchFrameProps) {
	const layer = useRef<HTMLDivElement>(null);
	const frame = useRef<HTMLDivElement>(null);
	// Runs before the browser paints, so the frame does not appear for a moment without its place
	// and size.
	useLayoutEffect(() => {
		const show = () => {
			const { x, y, across, down, angle } = area.value;
			const style = frame.current?.style;
			const { clientWidth = 1, clientHeight = 1 } = layer.current ?? {};
			if (!style) return;
			const isRows = shape === "rows";
			const isColumns = shape === "columns";
			// Rows run across the whole photo, so just `y` and `down` count for them; columns use
			// `x` and `across` in the same way.
			style.left = isRows ? "50%" : `${x * 100}%`;
			style.top = isColumns ? "50%" : `${y * 100}%`;
			// `across` and `down` reach from the middle to an edge, hence 200, and both are
			// fractions of the width. On a layer of 400 by 800, a `down` of 0.25 is 100 pixels
			// each way, which makes 25% of the height.
			style.width = isRows ? "100%" : `${across * 200}%`;
			style.height = isColumns
				? "100%"
				: `${((down * clientWidth) / clientHeight) * 200}%`;
			style.rotate = `${angle}rad`;
		};
		show();
		return area.listen(show);
	}, [area, shape]);

	const pull = (grip: Grip) => (event: PointerEvent) => {
		// The area as it was when the finger went down. Each move starts from it with the whole
		// way so far; starting from the current area would count earlier movement again.
		const held = area.value;
		const box = layer.current?.getBoundingClientRect();
		if (!box) return;
		// Both directions are divided by the width, so a step is equally long across and down, as
		// turning needs. The ratio of height to width goes to `pulled` along with the way.
		const placeOf = (finger: { clientX: number; clientY: number }) => ({
			x: (finger.clientX - box.left) / box.width,
			y: (finger.clientY - box.top) / box.width,
		});
		const from = placeOf(event);
		dragWith(event, layer.current, {
			onMove(_x, _y, event) {
				const way = [from, placeOf(event)] as const;
				area.value = pulled(held, shape, grip, way, box.height / box.width);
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
				onPointerDown={pull("middle")}
			>
				{gripsOf[shape].map((grip) => (
					<span
						key={grip}
						className={styles.handle}
						data-grip={grip}
						onPointerDown={pull(grip)}
					>
						<Icon name={icons[grip]} size={16} />
					</span>
				))}
			</div>
		</div>
	);
}
