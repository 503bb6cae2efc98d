/**
 * Firefox leaves out pixels of pictures that are drawn much smaller: it knows no
 * `imageSmoothingQuality`. From now on, where that is wanted, they are halved before.
 */
export function smoothDrawing(): void {
	const { prototype } = OffscreenCanvasRenderingContext2D;
	if (Reflect.has(prototype, "imageSmoothingQuality")) return;
	const drawImage = prototype.drawImage as (...args: unknown[]) => void;

	prototype.drawImage = function (
		this: { imageSmoothingQuality?: string; getTransform(): DOMMatrix },
		image: CanvasImageSource,
		...places: number[]
	) {
		const [width, height] = sizeOf(image);
		if (places.length === 2) places.push(width, height);
		if (places.length === 4) places.unshift(0, 0, width, height);
		let source = image;
		let [left = 0, top = 0, w = 0, h = 0, x = 0, y = 0, across = 0, down = 0] =
			places;
		const { a, b, c, d } = this.getTransform();
		const wanted = [
			across * Math.hypot(a, b),
			down * Math.hypot(c, d),
		] as const;
		const isSmooth = (this.imageSmoothingQuality ?? "low") !== "low";
		while (isSmooth) {
			const halfWidth = halved(w, wanted[0]);
			const halfHeight = halved(h, wanted[1]);
			if (halfWidth === w && halfHeight === h) break;
			const half = new OffscreenCanvas(halfWidth, halfHeight);
			drawImage.call(
				half.getContext("2d"),
				source,
				left,
				top,
				w,
				h,
				0,
				0,
				halfWidth,
				halfHeight,
			);
			[source, left, top, w, h] = [half, 0, 0, halfWidth, halfHeight];
		}
		drawImage.call(this, source, left, top, w, h, x, y, across, down);
	} as typeof prototype.drawImage;
}

const sizeOf = (image: CanvasImageSource): [number, number] =>
	"displayWidth" in image
		? [image.displayWidth, image.displayHeight]
		: [Number(image.width), Number(image.height)];

const halved = (side: number, wanted: number) =>
	side > 2 * Math.max(1, wanted) ? Math.ceil(side / 2) : side;
