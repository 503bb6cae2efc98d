import type { Point } from "../pull.ts";
import { type LensOutline, smoothOutline } from "./lensOutlines.ts";

/** A pair of glasses. Lengths are widths of the face, colours "#rrggbb". */
export interface GlassesStyle {
	lens: { outline: LensOutline; width: number; height: number };
	/** Between both lenses. */
	bridge: number;
	rim: {
		color: string;
		/** Of other spots in it, as in horn. */
		spots?: string;
		thickness: number;
		/** Above, where that is thicker; 0 below leaves the lens without a rim there. */
		below?: number;
		isMetal?: boolean;
		/** From 0 to 1: how much is seen through it. */
		clear?: number;
		/** A second bar over the bridge. */
		bar?: boolean;
	};
	glass: {
		/** Of the glass above and below. */
		top: string;
		bottom: string;
		/** From 0 to 1: how much of the eye it hides. */
		dark: readonly [top: number, bottom: number];
		/** From 0 to 1. */
		shine: number;
	};
}

/** The edge of the lens on the viewer's right around its middle, clockwise. */
export const lensEdge = ({ lens }: GlassesStyle): Point[] =>
	smoothOutline(lens.outline).map(([x, y]) => [
		(x * lens.width) / 2,
		(y * lens.height) / 2,
	]);

/** Where the side piece begins on the viewer's right, from the middle of the bridge. */
export function hingeOf(style: GlassesStyle): Point {
	const { lens, bridge, rim } = style;
	const height = -lens.height * 0.24;
	const outside = lensEdge(style).filter(([x]) => x > 0);
	const [x] = outside.reduce((best, point) =>
		Math.abs(point[1] - height) < Math.abs(best[1] - height) ? point : best,
	);
	return [(lens.width + bridge) / 2 + x + rim.thickness * 0.5, height];
}
