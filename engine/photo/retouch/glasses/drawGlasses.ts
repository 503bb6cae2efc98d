import type { Point } from "../pull.ts";
import type { GlassesFrame } from "./glassesFrame.ts";
import { type GlassesStyle, lensEdge } from "./glassesStyle.ts";
import { headOf, type Temple } from "./temples.ts";

type Context = OffscreenCanvasRenderingContext2D;

/** How deep a rim is, from its front to its back. */
const depth = 0.022;

/** How a photo shows things: 1 is as bright, and as colourful, as a good one by day. */
interface Mood {
	light: number;
	color: number;
}

/** Draws glasses on a face. */
export class GlassesDrawing {
	readonly #unit: number;

	constructor(
		private readonly context: Context,
		private readonly glasses: GlassesFrame,
		private readonly style: GlassesStyle,
		private readonly mood: Mood,
	) {
		this.#unit = glasses.face.width;
	}

	draw(temples: readonly Temple[]): void {
		const { context, style } = this;
		for (const temple of temples.filter(({ isBehind }) => isBehind))
			this.#temple(temple);
		context.save();
		context.globalCompositeOperation = "destination-out";
		context.fill(headOf(this.glasses.face));
		context.restore();
		for (const temple of temples.filter(({ isBehind }) => !isBehind))
			this.#temple(temple);
		for (const side of [-1, 1]) this.#lens(side);
		const { clear = 0 } = style.rim;
		context.save();
		context.globalAlpha = 1 - clear;
		// What is seen of a rim's side lies behind its front.
		this.#rims(depth, this.#shade(style.rim.color, 0.55));
		this.#bridge(depth, this.#shade(style.rim.color, 0.55));
		this.#bridge(0, this.#shade(style.rim.color, 1));
		this.#rims(0, this.#front());
		context.restore();
		this.#gleams();
	}

	/** The whole front, to throw a shadow. */
	outline(): Path2D {
		const shape = new Path2D();
		for (const side of [-1, 1]) shape.addPath(this.#band(side, 0));
		shape.addPath(this.#bridgeShape(0));
		return shape;
	}

	lenses(): Path2D {
		const shape = new Path2D();
		for (const side of [-1, 1]) shape.addPath(this.#edge(side, 0, 0));
		return shape;
	}

	/** The edge of a lens, `thick` further out, which may differ from place to place. */
	#points(side: number, thick: (down: number) => number, back: number) {
		const { lens, bridge } = this.style;
		const middle = (lens.width + bridge) / 2;
		const edge = lensEdge(this.style);
		return edge.map(([x, y], at) => {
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
	}

	#edge(side: number, grow: number, back: number): Path2D {
		return new Path2D(`M${this.#points(side, () => grow, back).join("L")}Z`);
	}

	/** A rim's front, between its two edges; it may be thinner below. */
	#band(side: number, back: number): Path2D {
		const { thickness, below = thickness } = this.style.rim;
		const inner = this.#points(side, () => 0, back);
		const outer = this.#points(
			side,
			(down) => {
				const share = Math.max(0, Math.min(1, 0.5 + down * 1.6));
				return thickness + (below - thickness) * share;
			},
			back,
		);
		return new Path2D(`M${outer.join("L")}ZM${inner.toReversed().join("L")}Z`);
	}

	#rims(back: number, paint: string | CanvasGradient): void {
		const { context } = this;
		context.fillStyle = paint;
		for (const side of [-1, 1]) context.fill(this.#band(side, back), "evenodd");
	}

	#bridgeShape(back: number): Path2D {
		const { lens, bridge, rim } = this.style;
		const half = bridge / 2 + (rim.isMetal ? 0.004 : 0.012);
		const thick = rim.isMetal ? 0.011 : Math.max(0.028, rim.thickness * 1.15);
		const arch = (height: number, thick: number) => {
			const row = (offset: number) =>
				Array.from({ length: 13 }, (_, step) => {
					const x = (step / 6 - 1) * half;
					const bow = 0.022 * (1 - (x / half) ** 2);
					return this.glasses.place(x, height - bow + offset, back);
				});
			return `M${[...row(0), ...row(thick).toReversed()].join("L")}Z`;
		};
		const shape = new Path2D(arch(-lens.height * 0.27, thick));
		if (rim.bar) shape.addPath(new Path2D(arch(-lens.height * 0.46, thick)));
		return shape;
	}

	#bridge(back: number, paint: string): void {
		this.context.fillStyle = paint;
		this.context.fill(this.#bridgeShape(back));
	}

	#temple({ from, to, fades }: Temple): void {
		const { context, style } = this;
		const thick = (style.rim.isMetal ? 0.014 : 0.032) * this.#unit;
		const { rim } = style;
		const color = this.#shade(rim.color, 0.62);
		const [x, y] = [to[0] - from[0], to[1] - from[1]];
		const long = Math.hypot(x, y) || 1;
		const [downX, downY] = this.glasses.face.way([0, 1, 0]);
		const down = Math.hypot(downX, downY);
		const aside: Point = [(downX / down) * thick, (downY / down) * thick];
		const at = (share: number, side: number): Point => [
			from[0] + x * share + aside[0] * side,
			from[1] + y * share + aside[1] * side,
		];
		context.save();
		if (fades) {
			const end = Math.min(0.9, (0.05 * this.#unit) / long);
			const fading = context.createLinearGradient(...from, ...to);
			fading.addColorStop(0, color);
			fading.addColorStop(1 - end, color);
			fading.addColorStop(1, `${color}00`);
			context.fillStyle = fading;
		} else context.fillStyle = color;
		context.globalAlpha = 1 - (rim.clear ?? 0) * 0.8;
		context.fill(
			new Path2D(
				`M${[at(0, -0.6), at(1, -0.35), at(1, 0.35), at(0, 0.6)].join("L")}Z`,
			),
		);
		context.restore();
	}

	#lens(side: number): void {
		const { context, glasses, style } = this;
		const { lens, bridge, glass } = style;
		const middle = (side * (lens.width + bridge)) / 2;
		const [top, bottom] = [-lens.height / 2, lens.height / 2];
		const shape = this.#edge(side, 0, 0);
		context.save();
		context.clip(shape);
		const tint = context.createLinearGradient(
			...glasses.place(middle, top),
			...glasses.place(middle, bottom),
		);
		tint.addColorStop(0, this.#shade(glass.top, 1, glass.dark[0]));
		tint.addColorStop(1, this.#shade(glass.bottom, 1, glass.dark[1]));
		context.fillStyle = tint;
		context.fill(shape);
		// A window somewhere before them, as seen in both lenses.
		const gleam = (from: number, to: number, alpha: number) => {
			const slant = lens.height * 0.45;
			const x = (share: number) => middle + (share - 0.5) * lens.width;
			const shine = context.createLinearGradient(
				...glasses.place(middle, top),
				...glasses.place(middle, bottom),
			);
			const white = (alpha: number) => this.#shade("#f4f8ff", 1, alpha);
			shine.addColorStop(0, white(alpha));
			shine.addColorStop(0.75, white(alpha * 0.25));
			shine.addColorStop(1, white(0));
			context.fillStyle = shine;
			const corners = [
				glasses.place(x(from) + slant / 2, top * 1.3),
				glasses.place(x(to) + slant / 2, top * 1.3),
				glasses.place(x(to) - slant / 2, bottom * 1.3),
				glasses.place(x(from) - slant / 2, bottom * 1.3),
			];
			context.fill(new Path2D(`M${corners.join("L")}Z`));
		};
		gleam(0.2, 0.62, glass.shine);
		gleam(0.72, 0.78, glass.shine * 0.6);
		context.restore();
	}

	/** A rim's front: lighter above, where light comes from. */
	#front(): string | CanvasGradient {
		const { context, glasses, style } = this;
		const { lens, rim } = style;
		const paint = context.createLinearGradient(
			...glasses.place(0, -lens.height / 2 - rim.thickness),
			...glasses.place(0, lens.height / 2 + rim.thickness),
		);
		const stops = rim.isMetal
			? [1.25, 0.8, 1.1, 0.7, 0.95]
			: [1.15, 1, 0.95, 0.9, 0.85];
		for (const [at, light] of stops.entries())
			paint.addColorStop(
				at / (stops.length - 1),
				this.#shade(rim.color, light),
			);
		return paint;
	}

	/** Thin lights along the upper edges, and what makes horn look like horn. */
	#gleams(): void {
		const { context, style, glasses } = this;
		const { rim, lens, bridge } = style;
		context.save();
		const front = new Path2D();
		for (const side of [-1, 1]) front.addPath(this.#band(side, 0));
		context.clip(front, "evenodd");
		if (rim.spots) {
			context.fillStyle = this.#shade(rim.spots, 1);
			for (let spot = 0; spot < 90; spot++) {
				const angle = spot * 2.39996;
				const side = spot % 2 ? 1 : -1;
				const [x, y] = glasses.place(
					side *
						((lens.width + bridge) / 2 + Math.cos(angle) * lens.width * 0.54),
					Math.sin(angle) * lens.height * 0.56,
				);
				const size = (0.006 + 0.009 * ((spot * 0.618) % 1)) * this.#unit;
				context.globalAlpha = 0.35 + 0.4 * ((spot * 0.37) % 1);
				context.beginPath();
				context.ellipse(x, y, size * 1.5, size, angle, 0, Math.PI * 2);
				context.fill();
			}
		}
		const light = context.createLinearGradient(
			...glasses.place(0, -lens.height / 2 - rim.thickness),
			...glasses.place(0, lens.height * 0.2),
		);
		light.addColorStop(0, this.#shade("#ffffff", 1, rim.isMetal ? 0.8 : 0.42));
		light.addColorStop(1, this.#shade("#ffffff", 1, 0));
		context.globalAlpha = 1;
		context.strokeStyle = light;
		context.lineWidth = this.#unit * (rim.isMetal ? 0.003 : 0.005);
		for (const side of [-1, 1])
			context.stroke(this.#edge(side, rim.thickness * 0.72, 0));
		context.restore();
	}

	/** A colour in the light of the photo. */
	#shade(color: string, light: number, alpha = 1): string {
		const parts = [1, 3, 5].map((at) =>
			Number.parseInt(color.slice(at, at + 2), 16),
		) as [number, number, number];
		const grey = 0.3 * parts[0] + 0.59 * parts[1] + 0.11 * parts[2];
		const shown = parts.map((part) => {
			const own = grey + (part - grey) * this.mood.color;
			return Math.round(Math.min(255, own * light * this.mood.light))
				.toString(16)
				.padStart(2, "0");
		});
		const opacity = Math.round(alpha * 255)
			.toString(16)
			.padStart(2, "0");
		return `#${shown.join("")}${alpha < 1 ? opacity : ""}`;
	}
}
