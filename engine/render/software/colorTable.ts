import type { LutPass, Pass } from "../framePlan.ts";
import type { YuvColors } from "../yuvColors.ts";

/*
 * A table of new luma and colour differences for every eighth step of the old ones.
 * Values are fixed-point numbers with 12 digits after the point; the weights between
 * the steps add another 6.
 */
const steps = 33;
const stepSize = 8;
const nextLuma = 4;
const nextBlue = nextLuma * steps;
const nextRed = nextBlue * steps;
const half = 1 << 13;

/** The new values at each step. */
function bakeColorTable(
	passes: readonly Pass[],
	{ matrix, offset }: YuvColors,
): Int32Array {
	// Whites lie on the last step, so its neighbours are read but weigh nothing.
	const table = new Int32Array(nextRed * steps + nextRed + nextBlue + nextLuma);
	const changes = passes.flatMap((pass) => colorChange(pass) ?? []);
	const color = new Float64Array(3);
	const beyond = new Float64Array(3);
	const [m0, m1, m2, m3, m4, m5, m6, m7, m8] = matrix as NineNumbers;
	let at = 0;
	for (let red = 0; red < steps; red++) {
		const r = (red * stepSize) / 255 - offset[2];
		for (let blue = 0; blue < steps; blue++) {
			const b = (blue * stepSize) / 255 - offset[1];
			for (let luma = 0; luma < steps; luma++) {
				const y = (luma * stepSize) / 255 - offset[0];
				color[0] = m0 * y + m3 * b + m6 * r;
				color[1] = m1 * y + m4 * b + m7 * r;
				color[2] = m2 * y + m5 * b + m8 * r;
				// Steps beyond the colours that exist go on in a straight line, so that those
				// right at the border come out true.
				for (let i = 0; i < 3; i++) {
					const value = color[i] as number;
					color[i] = limit(value);
					beyond[i] = value - (color[i] as number);
				}
				for (const change of changes) change(color);
				const newRed = (color[0] as number) + (beyond[0] as number);
				const newGreen = (color[1] as number) + (beyond[1] as number);
				const newBlue = (color[2] as number) + (beyond[2] as number);
				const newLuma = 0.2126 * newRed + 0.7152 * newGreen + 0.0722 * newBlue;
				table[at] = fixed(16 + 219 * newLuma);
				table[at + 1] = fixed(128 + (224 * (newBlue - newLuma)) / 1.8556);
				table[at + 2] = fixed(128 + (224 * (newRed - newLuma)) / 1.5748);
				at += nextLuma;
			}
		}
	}
	return table;
}

type NineNumbers = [
	...[number, number, number],
	...[number, number, number],
	...[number, number, number],
];

const limit = (value: number) => Math.min(1, Math.max(0, value));
const fixed = (value: number) => Math.round(limit(value / 255) * 255 * 4096);

/** Changes red, green and blue in place. */
type ColorChange = (color: Float64Array) => void;

function colorChange(pass: Pass): ColorChange | undefined {
	if (pass.kind === "lut") return lutChange(pass);
	if (pass.kind !== "adjust" || !pass.values.colors) return undefined;
	const { matrix, offset } = pass.values.colors;
	const [m0, m1, m2, m3, m4, m5, m6, m7, m8] = matrix as NineNumbers;
	return (color) => {
		const [r = 0, g = 0, b = 0] = color;
		color[0] = limit(m0 * r + m3 * g + m6 * b + offset[0]);
		color[1] = limit(m1 * r + m4 * g + m7 * b + offset[1]);
		color[2] = limit(m2 * r + m5 * g + m8 * b + offset[2]);
	};
}

/** Looks a colour up between the eight entries around it. */
function lutChange({ data, size, intensity }: LutPass): ColorChange {
	const last = size - 1;
	const nextGreen = size * 3;
	const nextBlue = size * nextGreen;
	return (color) => {
		const r = (color[0] as number) * last;
		const g = (color[1] as number) * last;
		const b = (color[2] as number) * last;
		const r0 = Math.min(last - 1, Math.floor(r));
		const g0 = Math.min(last - 1, Math.floor(g));
		const b0 = Math.min(last - 1, Math.floor(b));
		const start = b0 * nextBlue + g0 * nextGreen + r0 * 3;
		for (let i = 0; i < 3; i++) {
			const along = (at: number) => {
				const near = data[at] as number;
				return near + ((data[at + 3] as number) - near) * (r - r0);
			};
			const across = (at: number) => {
				const near = along(at);
				return near + (along(at + nextGreen) - near) * (g - g0);
			};
			const near = across(start + i);
			const found = near + (across(start + i + nextBlue) - near) * (b - b0);
			const value = color[i] as number;
			color[i] = value + (found - value) * intensity;
		}
	};
}

/** For one pair of colour differences: all steps of each of the three new values. */
const columnSize = 3 * steps;

/**
 * What the passes make of a picture's colours, with results in BT.709. Pictures show few of
 * all pairs of colour differences, so what lies between the steps is worked out for a pair
 * when it is first met.
 */
export class ColorTable {
	private readonly table: Int32Array;
	/** With 4 digits after the point. */
	private readonly columns = new Int16Array(65536 * columnSize);
	private readonly isKnown = new Uint8Array(65536);

	constructor(passes: readonly Pass[], colors: YuvColors) {
		this.table = bakeColorTable(passes, colors);
	}

	/** Changes an I420 picture in place. */
	apply(planes: Uint8Array, width: number, height: number): void {
		const { columns, isKnown } = this;
		const blueStart = width * height;
		const redStart = blueStart + blueStart / 4;
		let difference = 0;
		for (let row = 0; row < height; row += 2) {
			let upper = row * width;
			let lower = upper + width;
			for (let column = 0; column < width; column += 2) {
				const blueAt = blueStart + difference;
				const redAt = redStart + difference++;
				const pair =
					((planes[redAt] as number) << 8) | (planes[blueAt] as number);
				if (isKnown[pair] === 0) this.learn(pair);
				const start = pair * columnSize;
				const a = planes[upper] as number;
				const b = planes[upper + 1] as number;
				const c = planes[lower] as number;
				const d = planes[lower + 1] as number;
				planes[upper++] = valueAt(columns, start, a);
				planes[upper++] = valueAt(columns, start, b);
				planes[lower++] = valueAt(columns, start, c);
				planes[lower++] = valueAt(columns, start, d);
				const mean = (a + b + c + d) >> 2;
				planes[blueAt] = valueAt(columns, start + steps, mean);
				planes[redAt] = valueAt(columns, start + 2 * steps, mean);
			}
		}
	}

	private learn(pair: number): void {
		const { table, columns } = this;
		const red = pair >> 8;
		const blue = pair & 255;
		const farBlue = blue & 7;
		const farRed = red & 7;
		const near = (8 - farBlue) * (8 - farRed);
		const onBlue = farBlue * (8 - farRed);
		const onRed = (8 - farBlue) * farRed;
		const onBoth = farBlue * farRed;
		const first = (red >> 3) * nextRed + (blue >> 3) * nextBlue;
		for (let step = 0; step < steps; step++)
			for (let value = 0; value < 3; value++) {
				const at = first + step * nextLuma + value;
				columns[pair * columnSize + value * steps + step] =
					(between(table, at, near, onBlue, onRed, onBoth) + half) >> 14;
			}
		this.isKnown[pair] = 1;
	}
}

const valueAt = (columns: Int16Array, start: number, luma: number) => {
	const at = start + (luma >> 3);
	const low = columns[at] as number;
	const high = columns[at + 1] as number;
	return (low * 8 + (high - low) * (luma & 7) + 64) >> 7;
};

/** An entry between its neighbours in both colour differences. */
const between = (
	table: Int32Array,
	at: number,
	near: number,
	onBlue: number,
	onRed: number,
	onBoth: number,
) =>
	near * (table[at] as number) +
	onBlue * (table[at + nextBlue] as number) +
	onRed * (table[at + nextRed] as number) +
	onBoth * (table[at + nextRed + nextBlue] as number);
