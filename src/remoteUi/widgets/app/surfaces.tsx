/*
 * Builds the boxes that other widgets are put into: a plain surface, a pill, a dashed box and a
 * tilted one. What a document leaves out gets its own fallback, so it can change one value alone.
 * The tilted box insists on a child; the others also stand empty.
 */
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import { colorOf } from "../colorOf.ts";
import { childOf, requiredChildOf } from "./children.tsx";
import styles from "./surfaces.module.css";

export const appSurface: WidgetBuilder = (given) => (
	<div
		className={styles.around}
		style={{ background: colorOf(given, "color") ?? "var(--surface)" }}
	>
		{childOf(given)}
	</div>
);

/**
 * The fallback colours carry their alpha last, as CSS does, unlike a document's 0xAARRGGBB.
 */
export const appPill: WidgetBuilder = (given) => (
	<div
		className={styles.pill}
		style={{
			background: colorOf(given, "background") ?? "#ffffff0f",
			borderColor: colorOf(given, "border") ?? "#ffffff14",
			borderRadius: given.number("radius") ?? 100,
		}}
	>
		{childOf(given)}
	</div>
);

/**
 * Here "width" is the thickness of the stroke, not of the box.
 */
export const appDashedBox: WidgetBuilder = (given) => (
	<div
		className={styles.dashed}
		style={{ blockSize: given.number("height") ?? 80 }}
	>
		<svg aria-hidden>
			<rect
				width="100%"
				height="100%"
				rx={given.number("radius") ?? 14}
				stroke={colorOf(given, "color") ?? "#ffffff2e"}
				strokeWidth={given.number("width") ?? 2}
			/>
		</svg>
		{childOf(given)}
	</div>
);

/** Turned about its middle, then moved. */
export const appTilt: WidgetBuilder = (given) => (
	<div
		className={styles.around}
		style={{
			rotate: `${given.number("rotateDeg") ?? 0}deg`,
			translate: `${given.number("dx") ?? 0}px ${given.number("dy") ?? 0}px`,
		}}
	>
		{requiredChildOf(given, "AppTilt")}
	</div>
);
