/** Widths come in these steps, so that one canvas fits many strips. */
const widthStep = 512;
const mostInStock = 12;

const stock: HTMLCanvasElement[] = [];

/**
 * A canvas of at least this many pixels. A new one costs more time than all the painting
 * on it, so those that were given back are used again.
 */
export function takeCanvas(width: number, height: number): HTMLCanvasElement {
	const wide = Math.ceil(width / widthStep) * widthStep;
	const fits = (canvas: HTMLCanvasElement) =>
		canvas.width === wide && canvas.height === height;
	const known = stock.find(fits);
	if (known) {
		stock.splice(stock.indexOf(known), 1);
		return known;
	}
	const canvas = document.createElement("canvas");
	canvas.width = wide;
	canvas.height = height;
	return canvas;
}

export function giveBack(canvas: HTMLCanvasElement): void {
	canvas.remove();
	stock.push(canvas);
	if (stock.length > mostInStock) stock.shift();
}
