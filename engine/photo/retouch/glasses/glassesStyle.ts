import type { Point } from "../pull.ts";
import { type LensOutline, smoothOutline } from "./lensOutlines.ts";

/** A pair of sunglasses. Lengths are widths of the face, colours "#rrggbb". */
export interface GlassesStyle {
	lens: { outline: LensOutline; width: number; height: number };
	/** Between both lenses. */
	bridge: number;
	rim: {
		color: string;
		thickness: number;
		/** Below, where that is thinner. */
		below?: number;
		/** Such rims are wires; all others are cut out of a plate. */
		isMetal?: boolean;
		/** A second bar over the bridge. */
		bar?: boolean;
	};
	/** What a white wall looks like through the lenses' upper and lower end. */
	glass: readonly [top: string, bottom: string];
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
	const height = -lens.height * 0.3;
	const outside = lensEdge(style).filter(([x]) => x > 0);
	const [x] = outside.reduce((best, point) =>
		Math.abs(point[1] - height) < Math.abs(best[1] - height) ? point : best,
	);
	return [(lens.width + bridge) / 2 + x + rim.thickness * 0.5, height];
}
