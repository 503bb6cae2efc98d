/*
 * Draws two kinds of moving background, a halo and rising particles, through one shared element
 * that assistive technology skips. The builders turn a document's arguments into CSS custom
 * properties, and Decoration adds the style for whether things move at present. Particles come
 * either from the document's own positions or, without these, from a computed spread.
 */
import type { CSSProperties, ReactNode } from "react";
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import { colorOf } from "../colorOf.ts";
import styles from "./Decoration.module.css";
import { firstColor, gradientColorsOf, secondColor } from "./gradientOf.ts";
import { durationOf, mostItems, recordsOf } from "./records.ts";
import { playStyle, useIsMoving } from "./useMotion.ts";

interface DecorationProps {
	/**
	 * Also picks the class, so each kind needs one of the same name in the stylesheet.
	 */
	kind: "halo" | "particles";
	style: Record<`--${string}`, string | number>;
	children: ReactNode;
}

/** Moves behind what matters. */
const Decoration = ({ kind, style, children }: DecorationProps) => (
	<div
		className={styles[kind]}
		style={{ ...(style as CSSProperties), ...playStyle(useIsMoving()) }}
		aria-hidden
	>
		{children}
	</div>
);

/** A glow that breathes. */
export const appHalo: WidgetBuilder = (given) => (
	<Decoration
		kind="halo"
		style={{
			"--color": colorOf(given, "color") ?? firstColor,
			"--color2": colorOf(given, "color2") ?? secondColor,
			"--duration": `${durationOf(given, "durationMs", 5000)}ms`,
			"--least": given.number("opacity0") ?? 0.12,
			"--most": given.number("opacity1") ?? 0.32,
		}}
	>
		<span />
	</Decoration>
);

const driftMs = 7000;

/** Where no places are named, they come from all along the lower edge, one after the other. */
function driftingParticles(count: number, size: number) {
	// A negative count gives no particles, a huge one no more than mostItems.
	const length = Math.min(Math.max(count, 0), mostItems);
	// Steps of 0.37, wrapped at 1, scatter neighbours: 0.13, 0.5, 0.87, 0.24. The delays share out
	// one round evenly, so six particles start about 1167 ms apart.
	return Array.from({ length }, (_, at) => ({
		x: (at * 0.37 + 0.13) % 1,
		bottom: 0,
		durationMs: driftMs,
		delayMs: (at / length) * driftMs,
		size,
	}));
}

/** Little lights that rise again and again. */
export const appParticles: WidgetBuilder = (given) => {
	const size = given.number("size") ?? 5;
	// Each missing value has its own fallback, and a missing size takes the common one. The
	// duration is at least 1 because the delay is divided by it below.
	const placed = recordsOf(given, "positions", (at) => ({
		x: given.number("positions", at, "x") ?? 0.5,
		bottom: given.number("positions", at, "bottom") ?? 0,
		durationMs: Math.max(given.integer("positions", at, "dur") ?? 7000, 1),
		delayMs: given.integer("positions", at, "delay") ?? 0,
		size: given.number("positions", at, "size") ?? size,
	}));
	// Decides more than the places: placed particles take the gradient and a travel in pixels,
	// drifting ones a single colour and the full height of their container.
	const isPlaced = placed.length > 0;
	const particles = isPlaced
		? placed
		: driftingParticles(given.integer("count") ?? 6, size);
	return (
		<Decoration
			kind="particles"
			style={{
				"--gradient": isPlaced
					? `linear-gradient(to bottom right, ${gradientColorsOf(given).join(", ")})`
					: (colorOf(given, "color") ?? firstColor),
				"--travel": isPlaced ? `${given.number("travel") ?? 190}px` : "100cqh",
			}}
		>
			{particles.map(({ x, bottom, durationMs, delayMs, size }, at) => {
				// A delay of 9000 in rounds of 7000 leaves 2000 and begins at -5000 ms; a delay of
				// 0 begins at -7000. Half the size is taken off so that x and bottom name the
				// particle's centre, not its corner.
				const style = {
					"--duration": `${durationMs}ms`,
					// Late ones are within their last round already.
					"--begin": `${(delayMs % durationMs) - durationMs}ms`,
					left: `calc(${x * 100}% - ${size / 2}px)`,
					bottom: bottom - size / 2,
					inlineSize: size,
					blockSize: size,
				} as CSSProperties;
				// biome-ignore lint/suspicious/noArrayIndexKey: each is its place
				return <span key={at} style={style} />;
			})}
		</Decoration>
	);
};
