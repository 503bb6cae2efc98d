import type { CSSProperties } from "react";
import type { Arguments } from "../../runtime/arguments.ts";
import styles from "./textStyles.module.css";

/** Texts grow with the phone's setting; sizes are those without it. */
export const rem = (pixels: number): string => `${pixels / 16}rem`;

/** One of the nine weights; nothing when the document names none. */
export function weightOf(given: Arguments, key: string): number | undefined {
	const weight = given.integer(key);
	if (weight === undefined) return undefined;
	return Math.min(Math.max(Math.trunc(weight / 100), 1), 9) * 100;
}

/** One of the theme's text styles, with what the document changes of it. */
export function textStyleOf(given: Arguments): {
	className: string | undefined;
	style: CSSProperties;
} {
	const name = given.text("style") ?? "";
	const size = given.number("size");
	const spacing = given.number("letterSpacing");
	return {
		className: Object.hasOwn(styles, name) ? styles[name] : styles.bodyMedium,
		style: {
			fontSize: size === undefined ? undefined : rem(size),
			fontWeight: weightOf(given, "weight"),
			letterSpacing: spacing === undefined ? undefined : rem(spacing),
			lineHeight: given.number("lineHeight"),
		},
	};
}

type Align = "center" | "left" | "right" | "justify";
const aligns = new Set(["center", "left", "right", "justify"]);

export function alignOf(given: Arguments): Align | "start" {
	const name = given.text("align") ?? "";
	return aligns.has(name) ? (name as Align) : "start";
}
