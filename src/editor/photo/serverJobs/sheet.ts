import { drawFile } from "../../expand/drawFile.ts";

/** What models make at a time. */
const most = { width: 1536, height: 1024 };

interface Cell {
	left: number;
	top: number;
	width: number;
	height: number;
}

/** Square pictures in rows, as large as they can be in one, and where each stands in fractions of that. */
export function sheetFor(count: number) {
	const ways = Array.from({ length: count }, (_, at) => {
		const columns = at + 1;
		const rows = Math.ceil(count / columns);
		const side = Math.floor(Math.min(most.width / columns, most.height / rows));
		return { columns, rows, side };
	});
	const { columns, rows, side } = ways.reduce((best, way) =>
		way.side > best.side ? way : best,
	);
	const cells = Array.from(
		{ length: count },
		(_, at): Cell => ({
			left: (at % columns) / columns,
			top: Math.floor(at / columns) / rows,
			width: 1 / columns,
			height: 1 / rows,
		}),
	);
	return { width: columns * side, height: rows * side, side, cells };
}

/** Draws such a picture to be sent, square by square: a .png or a .jpeg, as its name says. */
export function drawSheet(
	name: string,
	count: number,
	paint: (
		context: OffscreenCanvasRenderingContext2D,
		at: number,
		side: number,
	) => void,
): Promise<File> {
	const { side, cells, ...size } = sheetFor(count);
	return drawFile(name, size, (context) => {
		context.imageSmoothingQuality = "high";
		if (name.endsWith(".jpeg")) {
			context.fillStyle = "#fff";
			context.fillRect(0, 0, size.width, size.height);
		}
		for (const [at, { left, top }] of cells.entries()) {
			context.setTransform(1, 0, 0, 1, left * size.width, top * size.height);
			paint(context, at, side);
		}
	});
}
