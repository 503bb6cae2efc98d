import type { Point } from "../pull.ts";
import type { GlassesFrame } from "./glassesFrame.ts";
import { type GlassesStyle, lensEdge } from "./glassesStyle.ts";
import type { Temple } from "./temples.ts";

type Context = OffscreenCanvasRenderingContext2D;

/** How deep a rim is, from its front to its back. */
const rimDepth = 0.024;
const sides = [-1, 1] as const;

/** Sunglasses as they stand on a face, in their own colours: light falls on them later. */
export class GlassesDrawing {
	constructor(
		private readonly glasses: GlassesFrame,
		private readonly style: GlassesStyle,
		private readonly temples: readonly Temple[],
	) {}

	/** Rims, bridge and side pieces. */
	drawFrame(context: Context): void {
		const { color } = this.style.rim;
		const all = new Path2D();
		all.addPath(this.#front(rimDepth));
		all.addPath(this.#front(rimDepth / 2));
		this.#drawTemples(context);
		context.fillStyle = darker(color, 0.5);
		context.fill(all);
		context.fillStyle = color;
		context.fill(this.#front(0));
	}

	/** What is drawn here stands out from the lenses. */
	drawRelief(context: Context): void {
		context.fill(this.#front(0));
		for (const temple of this.temples) context.fill(this.#templeShape(temple));
	}

	/** How much of each colour the lenses let through. */
	drawLenses(context: Context): void {
		const { lens, glass } = this.style;
		for (const side of sides) {
			const tint = context.createLinearGradient(
				...this.#inLens(side, 0, -lens.height / 2),
				...this.#inLens(side, 0, lens.height / 2),
			);
			for (const [at, color] of glass.entries()) tint.addColorStop(at, color);
			context.fillStyle = tint;
			context.fill(this.#lens(side));
		}
	}

	/** Both lenses show the room before them, all of it. */
	drawRoom(context: Context, room: OffscreenCanvas): void {
		const { width, height } = this.style.lens;
		for (const side of sides) {
			const corner = this.#inLens(side, -width * 0.55, -height * 0.55);
			const right = this.#inLens(side, width * 0.55, -height * 0.55);
			const below = this.#inLens(side, -width * 0.55, height * 0.55);
			context.save();
			context.clip(this.#lens(side));
			context.transform(
				(right[0] - corner[0]) / room.width,
				(right[1] - corner[1]) / room.width,
				(below[0] - corner[0]) / room.height,
				(below[1] - corner[1]) / room.height,
				...corner,
			);
			context.drawImage(room, 0, 0);
			context.restore();
		}
	}

	lenses(): Path2D {
		const shape = new Path2D();
		for (const side of sides) shape.addPath(this.#lens(side));
		return shape;
	}

	/** A place of the lens on one side, from its middle. */
	#inLens(side: number, x: number, y: number): Point {
		const { lens, bridge } = this.style;
		return this.glasses.place((side * (lens.width + bridge)) / 2 + x, y);
	}

	/** The edge of a lens, `thick` further out, which may differ from place to place. */
	#points(side: number, thick: (down: number) => number, back: number) {
		const { lens, bridge } = this.style;
		const middle = (lens.width + bridge) / 2;
		const edge = lensEdge(this.style);
		const points = edge.map(([x, y], at) => {
			const [fromX, fromY] = edge.at(at - 1) as Point;
			const [toX, toY] = edge[(at + 1) % edge.length] as Point;
			const [alongX, alongY] = [toX - fromX, toY - fromY];
			const wide = thick((2 * y) / lens.height) / Math.hypot(alongX, alongY);
			return this.glasses.place(
				side * (middle + x + alongY * wide),
				y - alongX * wide,
				back,
			);
		});
		// All run the same way, so that shapes which overlap leave no hole.
		return side > 0 ? points : points.toReversed();
	}

	/** It goes on a little beneath its rim. */
	#lens(side: number): Path2D {
		return new Path2D(`M${this.#points(side, () => 0.004, 0).join("L")}Z`);
	}

	#front(back: number): Path2D {
		const { thickness, below = thickness } = this.style.rim;
		const shape = new Path2D();
		for (const side of sides) {
			const inner = this.#points(side, () => 0, back);
			const thick = (down: number) => {
				const share = Math.max(0, Math.min(1, 0.5 + down * 1.6));
				return thickness + (below - thickness) * share;
			};
			const outer = this.#points(side, thick, back);
			shape.addPath(
				new Path2D(`M${outer.join("L")}ZM${inner.toReversed().join("L")}Z`),
			);
		}
		shape.addPath(this.#bridge(back));
		return shape;
	}

	#bridge(back: number): Path2D {
		const { lens, bridge, rim } = this.style;
		const { thickness, isMetal } = rim;
		const half = bridge / 2;
		const shape = new Path2D(
			isMetal
				? this.#arch(half + 0.004, -lens.height * 0.2, thickness, 0.02, back)
				: this.#arch(half + 0.012, -lens.height * 0.36, 0.045, 0.012, back),
		);
		// It runs into the upper edges of both rims.
		const top = -lens.height * 0.492 - thickness;
		if (rim.bar)
			shape.addPath(
				new Path2D(
					this.#arch(half + lens.width * 0.35, top, thickness, 0, back),
				),
			);
		return shape;
	}

	/** Between both lenses: `bow` higher in its middle, and thicker at its ends. */
	#arch(
		half: number,
		height: number,
		thick: number,
		bow: number,
		back: number,
	): string {
		const flare = bow ? thick : 0;
		const row = (offset: (end: number) => number) =>
			Array.from({ length: 17 }, (_, step) => {
				const share = step / 8 - 1;
				const y = height - bow * (1 - share ** 2) + offset(share ** 2);
				return this.glasses.place(share * half, y, back);
			});
		const upper = row((end) => -flare * 0.25 * end);
		const lower = row((end) => thick + flare * 0.6 * end ** 2);
		return `M${[...upper, ...lower.toReversed()].join("L")}Z`;
	}

	#drawTemples(context: Context): void {
		const color = darker(this.style.rim.color, 0.8);
		for (const temple of this.temples) {
			const { from, to, fades } = temple;
			const fading = context.createLinearGradient(...from, ...to);
			fading.addColorStop(fades ? 0.4 : 0.8, color);
			fading.addColorStop(1, `${color}00`);
			context.fillStyle = fading;
			context.fill(this.#templeShape(temple));
		}
	}

	#templeShape({ from, to }: Temple): Path2D {
		const [x, y] = this.glasses.face.way([
			0,
			this.style.rim.isMetal ? 0.006 : 0.022,
			0,
		]);
		const corners: Point[] = [
			[from[0] - x, from[1] - y],
			[to[0] - x * 0.7, to[1] - y * 0.7],
			[to[0] + x * 0.7, to[1] + y * 0.7],
			[from[0] + x, from[1] + y],
		];
		return new Path2D(`M${corners.join("L")}Z`);
	}
}

const darker = (color: string, light: number) =>
	`#${[1, 3, 5]
		.map((at) =>
			Math.round(Number.parseInt(color.slice(at, at + 2), 16) * light)
				.toString(16)
				.padStart(2, "0"),
		)
		.join("")}`;
