import type { Size } from "../../render/placement.ts";
import { circle, type Pull } from "./pull.ts";
import type { Retoucher } from "./retoucher.ts";
import { warp } from "./warp.ts";

/** One change of shape. Places are fractions of the photo, lengths fractions of its width. */
export type Stretch =
	/** Takes what is under a finger along. */
	| {
			kind: "push";
			x: number;
			y: number;
			toX: number;
			toY: number;
			radius: number;
	  }
	/** Makes what lies in an ellipse wider and higher, by parts of its size. */
	| {
			kind: "grow";
			x: number;
			y: number;
			/** Half axes of the ellipse. */
			across: number;
			down: number;
			/** Clockwise, in radians. */
			angle: number;
			wider: number;
			higher: number;
	  };

export interface Geometry {
	/** Each one changes what the ones before have made. */
	stretches: readonly Stretch[];
}

/** Stretches and moves parts of a photo. */
export const geometry: Retoucher<Geometry> = (photo, { stretches }) =>
	warp(
		photo,
		stretches.map((stretch) => pullOf(stretch, photo)),
	);

function pullOf(stretch: Stretch, { width, height }: Size): Pull {
	const at = [stretch.x * width, stretch.y * height] as const;
	if (stretch.kind === "push") {
		const { toX, toY, radius } = stretch;
		const move = [toX * width - at[0], toY * height - at[1]] as const;
		return { at, reach: circle(radius * width), move };
	}
	const { across, down, angle, wider, higher } = stretch;
	const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
	const [a, b] = [(across * width) ** -2, (down * width) ** -2];
	return {
		at,
		reach: turned(a, b, cos, sin),
		stretch: fourOf(turned(wider, higher, cos, sin)),
	};
}

/** A figure along two directions, turned: xx, xy and yy. */
const turned = (along: number, over: number, cos: number, sin: number) =>
	[
		along * cos * cos + over * sin * sin,
		(along - over) * cos * sin,
		along * sin * sin + over * cos * cos,
	] as const;

const fourOf = ([xx, xy, yy]: readonly [number, number, number]) =>
	[xx, xy, xy, yy] as const;
