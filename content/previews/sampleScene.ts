/** A landscape to show looks on: evening, or morning for what comes next. */
export function sampleScene(
	size: number,
	time: "evening" | "morning",
): ImageBitmap {
	const canvas = new OffscreenCanvas(size, size);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const { sky, sun, sunX, hills } = scenes[time];
	const light = context.createLinearGradient(0, 0, 0, size);
	for (const [i, color] of sky.entries()) light.addColorStop(i * 0.42, color);
	context.fillStyle = light;
	context.fillRect(0, 0, size, size);
	context.fillStyle = sun;
	context.beginPath();
	context.arc(size * sunX, size * 0.42, size * 0.13, 0, 2 * Math.PI);
	context.fill();
	for (const [i, color] of hills.entries()) {
		context.fillStyle = color;
		context.beginPath();
		context.moveTo(0, size);
		for (let x = 0; x <= size; x += 2) {
			const wave = Math.sin((x / size) * 6 + i * 2) * 0.05;
			context.lineTo(x, size * (0.6 + i * 0.13 + wave));
		}
		context.lineTo(size, size);
		context.fill();
	}
	return canvas.transferToImageBitmap();
}

const scenes = {
	evening: {
		sky: ["#3a1d5c", "#d8576b", "#ffc46b"],
		sun: "#fff2c2",
		sunX: 0.64,
		hills: ["#7a3560", "#4a2148", "#231029"],
	},
	morning: {
		sky: ["#1b4f8f", "#58a9cf", "#d8efe2"],
		sun: "#fffbe8",
		sunX: 0.32,
		hills: ["#3a8a78", "#23695c", "#143c38"],
	},
};
