import type { Point } from "../pull.ts";
import type { GlassesFrame } from "./glassesFrame.ts";
import { type GlassesStyle, lensEdge } from "./glassesStyle.ts";
import type { Temple } from "./temples.ts";

type Context = OffscreenCanvasRenderingContext2D;

/** How deep a rim is, from its front to its back. */
const depth = 0.024;
const sides = [-1, 1] as const;

/** Glasses as they stand on a face, in their own colours: light falls on them later. */
export class GlassesDrawing {
	constructor(
		private readonly glasses: GlassesFrame,
		private readonly style: GlassesStyle,
		private readonly temples: readonly Temple[],
	) {}

	/** Rims, bridge and side pieces. */
	drawFrame(context: Context): void {
		const { rim } = this.style;
		const all = new Path2D();
		all.addPath(this.#front(depth));
		all.addPath(this.#front(depth / 2));
		context.save();
		context.globalAlpha = 1 - (rim.clear ?? 0);
		this.#drawTemples(context);
		context.fillStyle = darker(rim.color, 0.5);
		context.fill(all);
		context.fillStyle = rim.color;
		context.fill(this.#front(0));
		if (rim.spots) this.#drawSpots(context, rim.spots);
		context.restore();
	}

	/** What is drawn here stands out from the lenses. */
	drawRelief(context: Context): void {
		context.fill(this.#front(0));
		for (const temple of this.temples) context.fill(this.#templeShape(temple));
	}

	/** The glass itself, and what is seen in it. */
	drawLenses(context: Context): void {
		for (const side of sides) this.#drawLens(context, side);
	}

	lenses(): Path2D {
		const shape = new Path2D();
		for (const side of sides) shape.addPath(this.#edge(side, 0.004));
		return shape;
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

	#edge(side: number, grow: number): Path2D {
		return new Path2D(`M${this.#points(side, () => grow, 0).join("L")}Z`);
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
		const half = bridge / 2 + (rim.isMetal ? 0.004 : 0.008);
		const arch = (half: number, height: number, thick: number, bow: number) => {
			const row = (offset: (end: number) => number) =>
				Array.from({ length: 17 }, (_, step) => {
					const share = step / 8 - 1;
					const y = height - bow * (1 - share ** 2) + offset(share ** 2);
					return this.glasses.place(share * half, y, back);
				});
			// It grows out of both rims.
			const upper = row((end) => -thick * 0.25 * end);
			const lower = row((end) => thick * (1 + 0.6 * end ** 2));
			return `M${[...upper, ...lower.toReversed()].join("L")}Z`;
		};
		const thick = rim.isMetal ? 0.012 : Math.max(0.024, rim.thickness);
		const shape = new Path2D(arch(half, -lens.height * 0.2, thick, 0.02));
		const wide = half + lens.width * 0.2;
		if (rim.bar)
			shape.addPath(new Path2D(arch(wide, -lens.height * 0.48, thick, 0)));
		return shape;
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
		const { rim } = this.style;
		const thick = rim.isMetal ? 0.007 : Math.min(0.017, rim.thickness * 0.6);
		const [x, y] = this.glasses.face.way([0, thick, 0]);
		const corners: Point[] = [
			[from[0] - x, from[1] - y],
			[to[0] - x * 0.8, to[1] - y * 0.8],
			[to[0] + x * 0.8, to[1] + y * 0.8],
			[from[0] + x, from[1] + y],
		];
		return new Path2D(`M${corners.join("L")}Z`);
	}

	/** What makes horn look like horn. */
	#drawSpots(context: Context, color: string): void {
		const { lens, bridge } = this.style;
		const { glasses } = this;
		context.save();
		context.clip(this.#front(0));
		for (let spot = 0; spot < 120; spot++) {
			const angle = spot * 2.39996;
			const side = spot % 2 ? 1 : -1;
			const [x, y] = glasses.place(
				side *
					((lens.width + bridge) / 2 + Math.cos(angle) * lens.width * 0.54),
				Math.sin(angle) * lens.height * 0.56,
			);
			const size = (0.006 + 0.012 * ((spot * 0.618) % 1)) * glasses.face.width;
			const fading = context.createRadialGradient(x, y, 0, x, y, size * 1.4);
			fading.addColorStop(0, color);
			fading.addColorStop(1, `${color}00`);
			context.fillStyle = fading;
			context.globalAlpha = 0.4 + 0.5 * ((spot * 0.37) % 1);
			context.fillRect(x - size * 2, y - size * 2, size * 4, size * 4);
		}
		context.restore();
	}

	#drawLens(context: Context, side: number): void {
		const { glasses, style } = this;
		const { lens, bridge, glass } = style;
		const middle = (side * (lens.width + bridge)) / 2;
		const [top, bottom] = [-lens.height / 2, lens.height / 2];
		context.save();
		context.clip(this.#edge(side, 0.004));
		const fill = (gradient: CanvasGradient) => {
			context.fillStyle = gradient;
			context.fill(this.#edge(side, 0.01));
		};
		const tint = context.createLinearGradient(
			...glasses.place(middle, top),
			...glasses.place(middle, bottom),
		);
		tint.addColorStop(0, withAlpha(glass.top, glass.dark[0]));
		tint.addColorStop(1, withAlpha(glass.bottom, glass.dark[1]));
		fill(tint);
		// Something light before them, as seen in both lenses.
		const shine = context.createLinearGradient(
			...glasses.place(middle - lens.width * 0.42, top),
			...glasses.place(middle + lens.width * 0.3, bottom * 0.9),
		);
		const stops = [0.1, 1, 0.55, 0.15, 0.35, 0, 0];
		for (const [at, share] of stops.entries())
			shine.addColorStop(
				at / (stops.length - 1),
				withAlpha("#eef3fb", share * glass.shine),
			);
		fill(shine);
		context.restore();
	}
}

const channels = (color: string) =>
	[1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16));

const darker = (color: string, light: number) =>
	`#${channels(color)
		.map((channel) =>
			Math.round(channel * light)
				.toString(16)
				.padStart(2, "0"),
		)
		.join("")}`;

const withAlpha = (color: string, alpha: number) =>
	`rgb(${channels(color).join(" ")} / ${alpha})`;
