import { expect, test } from "vitest";
import { BackdropEngine } from "./backdropEngine.ts";

const width = 320;
const height = 180;

/** Someone in grey and black with a soft outline, before a wall with a lamp on its left. */
function personBeforeWall(): ImageBitmap {
	const context = newContext();
	const wall = context.createLinearGradient(0, 0, width, height);
	wall.addColorStop(0, "rgb(80, 190, 100)");
	wall.addColorStop(1, "rgb(30, 85, 45)");
	context.fillStyle = wall;
	context.fillRect(0, 0, width, height);
	const person = (color: string, radius: number) => {
		context.filter = "blur(2px)";
		context.fillStyle = color;
		context.beginPath();
		context.arc(width / 2, height / 2, radius, 0, 7);
		context.fill();
	};
	person("rgb(150, 140, 135)", 60);
	person("rgb(18, 24, 18)", 35);
	return context.canvas.transferToImageBitmap();
}

function newContext(): OffscreenCanvasRenderingContext2D {
	const context = new OffscreenCanvas(width, height).getContext("2d");
	if (!context) throw new Error("No canvas");
	return context;
}

test("an unevenly lit green wall gives way to another background, without a green rim", async () => {
	const engine = new BackdropEngine({
		open: () => Promise.reject(new Error("No files here.")),
		create: () => Promise.reject(new Error("No files here.")),
	});
	const behind = newContext();
	behind.fillStyle = "rgb(200, 60, 140)";
	behind.fillRect(0, 0, width, height);
	engine.setBackdrop(behind.canvas.transferToImageBitmap());

	const context = newContext();
	context.drawImage(await engine.replaceWall(personBeforeWall()), 0, 0);
	const { data } = context.getImageData(0, 0, width, height);
	const at = (x: number, y: number) =>
		[...data.slice((y * width + x) * 4, (y * width + x) * 4 + 3)] as number[];
	const near = (color: number[]) =>
		color.map((value) => expect.toSatisfy((is) => Math.abs(is - value) < 12));
	for (const corner of [at(5, 5), at(315, 5), at(5, 175), at(315, 175)])
		expect(corner).toEqual(near([200, 60, 140]));
	expect(at(160, 42)).toEqual(near([150, 140, 135]));
	expect(at(160, 90)).toEqual(near([18, 20, 18]));
	let greenest = 0;
	for (let i = 0; i < data.length; i += 4) {
		const [red = 0, green = 0, blue = 0] = data.slice(i, i + 3);
		greenest = Math.max(greenest, green - Math.max(red, blue));
	}
	expect(greenest).toBeLessThan(6);
});

test("another background lies behind a subject that has none, and green clothes stay as they are", async () => {
	const engine = new BackdropEngine({
		open: () => Promise.reject(new Error("No files here.")),
		create: () => Promise.reject(new Error("No files here.")),
	});
	const behind = newContext();
	behind.fillStyle = "rgb(200, 60, 140)";
	behind.fillRect(0, 0, width, height);
	engine.setBackdrop(behind.canvas.transferToImageBitmap());
	const subject = newContext();
	subject.fillStyle = "rgb(30, 160, 60)";
	subject.fillRect(80, 0, 80, height);
	subject.fillStyle = "rgba(0, 0, 0, 0.5)";
	subject.fillRect(160, 0, 80, height);
	const picture = subject.canvas.transferToImageBitmap();
	const context = newContext();
	context.drawImage(await engine.replaceWall(picture, false), 0, 0);
	const colors = [40, 120, 200, 280].map((x) => [
		...context.getImageData(x, 90, 1, 1).data.slice(0, 3),
	]);
	const right = [
		[200, 60, 140],
		[30, 160, 60],
		[100, 30, 70],
		[200, 60, 140],
	];
	for (const [at, color] of colors.entries())
		for (const [part, value] of color.entries())
			expect(Math.abs(value - (right[at]?.[part] ?? 0))).toBeLessThan(6);
});
