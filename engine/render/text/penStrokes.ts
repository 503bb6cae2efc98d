/** Lines as a hand draws them, in a box from -1 to 1 both ways; `part` from 0 to 1. */
const penStrokes = {
	/** One stroke, a little bent. */
	underline: (part: number): [x: number, y: number] => [
		part * 2 - 1,
		0.5 - Math.sin(part * Math.PI) * 0.7 + part * 0.3,
	],
	/** There, back and there again without lifting the pen. */
	scribble: (part: number): [x: number, y: number] => {
		const way = part * 3;
		const turn = Math.floor(Math.min(way, 2.999));
		const along = way - turn;
		const eased = (1 - Math.cos(along * Math.PI)) / 2;
		const x = turn % 2 ? 1 - eased * 1.8 : eased * (turn ? 1.7 : 2) - 1;
		return [turn === 2 ? x + 0.2 : x, -0.9 + turn * 0.55 + eased * 0.45];
	},
	/** Around the words, and a little further than once. */
	circle: (part: number): [x: number, y: number] => {
		const angle = -2.2 + part * 2 * Math.PI * 1.08;
		const reach = 0.96 + part * 0.07;
		return [
			Math.cos(angle) * reach,
			Math.sin(angle) * reach * (1 + 0.05 * Math.sin(angle * 2)),
		];
	},
};

export type PenStroke = keyof typeof penStrokes;

/** Draws a part of a stroke into the current path. */
export function traceStroke(
	context: OffscreenCanvasRenderingContext2D,
	stroke: PenStroke,
	{ width, height }: { width: number; height: number },
	part: number,
): void {
	const steps = 48;
	context.beginPath();
	for (let step = 0; step <= steps * part; step++) {
		const [x, y] = penStrokes[stroke](step / steps);
		context.lineTo((x * width) / 2, (y * height) / 2);
	}
}
