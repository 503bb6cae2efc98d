import { type Lab, labOf } from "../../labColors.ts";
import type { Point } from "../../pull.ts";
import { band } from "../mesh/curves.ts";
import { colorWithin, daylitSkin } from "../mesh/faceColors.ts";
import type { FaceFrame } from "../mesh/faceFrame.ts";
import { drawSoftly } from "../mesh/softLayer.ts";
import type { Eye } from "./makeUpParts.ts";

/** How far a colour is taken towards that of the make-up: its light, and its hue. */
type Cover = readonly [light: number, hue: number];

const castShare = 0.45;

/** Draws on a face; lengths are widths of the face. */
export class MakeUpBrush {
	constructor(
		readonly context: OffscreenCanvasRenderingContext2D,
		readonly frame: FaceFrame,
		readonly photo: ImageBitmap,
		readonly skin: Lab,
		/** Those that can be seen. */
		readonly eyes: readonly Eye[],
	) {}

	colorOf(points: readonly number[]): Lab {
		return colorWithin(this.frame, this.photo, points);
	}

	/** The way from a colour of the face to that of the make-up, written as a colour: grey leads nowhere. */
	wayTo(from: Lab, color: string, [light, hue]: Cover): string {
		const [r, g, b] = [1, 3, 5].map((at) =>
			Number.parseInt(color.slice(at, at + 2), 16),
		) as [number, number, number];
		// The light of the photo falls on make-up as it does on skin.
		const lit = Math.min(1, 0.25 + (0.75 * this.skin[0]) / daylitSkin[0]);
		const to = labOf(r, g, b);
		const channel = (index: 0 | 1 | 2, share: number) => {
			const cast = (this.skin[index] - daylitSkin[index]) * castShare;
			const way = to[index] * lit + (index ? cast : 0) - from[index];
			const written = Math.round(128 + way * share * 255);
			return Math.max(0, Math.min(255, written)).toString(16).padStart(2, "0");
		};
		return `#${channel(0, light)}${channel(1, hue * 2)}${channel(2, hue * 2)}`;
	}

	/** Fills a shape that fades out at its edge. */
	fill(
		shape: Path2D,
		softness: number,
		color: string,
		rule?: CanvasFillRule,
	): void {
		const soft = this.frame.width * softness;
		drawSoftly(this.context, soft, color, (context) =>
			context.fill(shape, rule),
		);
	}

	/** An ellipse that fades out from its middle; `lean` turns it clockwise, in radians. */
	spot(
		around: readonly number[],
		[across, down]: Point,
		lean: number,
		color: string,
	): void {
		const { context, frame } = this;
		const [x, y] = frame.at(...around);
		const [sin, cos] = [Math.sin(lean), Math.cos(lean)];
		context.save();
		context.transform(
			...frame.way([across * cos, across * sin, 0]),
			...frame.way([-down * sin, down * cos, 0]),
			x,
			y,
		);
		const fading = context.createRadialGradient(0, 0, 0, 0, 0, 1);
		for (let step = 0; step <= 8; step++) {
			const alpha = Math.round((1 - (step / 8) ** 2) ** 2 * 255);
			fading.addColorStop(
				step / 8,
				`${color}${alpha.toString(16).padStart(2, "0")}`,
			);
		}
		context.fillStyle = fading;
		context.fillRect(-1, -1, 2, 2);
		context.restore();
	}

	/** The area between two rows of points, `share` of the way from the first to the second. */
	band(from: readonly number[], to: readonly number[], share = 1): Path2D {
		return new Path2D(
			band(this.frame.points(from), this.frame.points(to), share),
		);
	}
}
