/*
 * Reads two colours of a document and joins them into a CSS gradient; each falls back by itself,
 * so a document that sets only color1 still starts with #b06eff.
 */
import type { Arguments } from "../../runtime/arguments.ts";
import { colorOf } from "../colorOf.ts";

export const firstColor = "#b06eff";
export const secondColor = "#ff6fd8";

type Keys = [first?: string, second?: string];

export const gradientColorsOf = (
	given: Arguments,
	...[first = "color0", second = "color1"]: Keys
): [string, string] => [
	colorOf(given, first) ?? firstColor,
	colorOf(given, second) ?? secondColor,
];

/** From the left to the right, in every language. */
export const gradientOf = (given: Arguments, ...keys: Keys): string =>
	`linear-gradient(to right, ${gradientColorsOf(given, ...keys).join(", ")})`;
