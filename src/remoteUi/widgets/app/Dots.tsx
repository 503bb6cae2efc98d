/*
 * Draws a row of dots with one marked as the active page, and hides the row from screen readers.
 * The builder turns the document's arguments into plain props with defaults, and sizes and colours
 * travel on to the stylesheet as custom properties.
 */
import type { CSSProperties } from "react";
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import { colorOf } from "../colorOf.ts";
import styles from "./Dots.module.css";
import { gradientOf } from "./gradientOf.ts";
import { mostItems } from "./records.ts";

interface DotsProps {
	count: number;
	active: number;
	size: number;
	activeWidth: number;
	gap: number;
	color: string;
	gradient: string;
}

/** How far somebody is among pages. */
export function Dots({
	count,
	active,
	size,
	activeWidth,
	gap,
	color,
	gradient,
}: DotsProps) {
	const style = {
		"--size": `${size}px`,
		"--active": `${activeWidth}px`,
		"--color": color,
		"--gradient": gradient,
		gap,
	} as CSSProperties;
	return (
		<div className={styles.dots} style={style} aria-hidden>
			{Array.from({ length: count }, (_, at) => (
				// biome-ignore lint/suspicious/noArrayIndexKey: each is its place
				<span key={at} data-active={at === active || undefined} />
			))}
		</div>
	);
}

/**
 * The count is held between 0 and mostItems, so -5 draws no dots and a billion draws mostItems of
 * them. An active place outside the row marks none.
 */
export const appDots: WidgetBuilder = (given) => (
	<Dots
		count={Math.min(Math.max(given.integer("count") ?? 0, 0), mostItems)}
		active={given.integer("active") ?? 0}
		size={given.number("size") ?? 6}
		activeWidth={given.number("activeWidth") ?? 18}
		gap={given.number("gap") ?? 8}
		color={colorOf(given, "color") ?? "#ffffff4d"}
		gradient={gradientOf(given)}
	/>
);
