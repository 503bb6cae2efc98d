import { expect, test } from "vitest";
import { readableCanvas } from "../media/readableCanvas.ts";
import { FilmEraser } from "./filmEraser.ts";

const size = { width: 640, height: 360 };

/** A wall of many stones, and something red: on the wall, or on the screen before it. */
function pictureOf(cameraX: number, redX: number): ImageBitmap {
	const { canvas, context } = readableCanvas(size);
	let seed = 7;
	const random = (end: number) => {
		seed = (seed * 48271) % 2147483647;
		return seed % end;
	};
	context.fillStyle = "#445";
	context.fillRect(0, 0, size.width, size.height);
	for (let stone = 0; stone < 700; stone++) {
		const shade = 60 + random(120);
		context.fillStyle = `rgb(${shade} ${shade + 10} ${shade + 30})`;
		const [x, y] = [random(1000) - 180, random(360)];
		context.fillRect(x - cameraX, y, 8 + random(40), 8 + random(30));
	}
	context.fillStyle = "#f00";
	context.fillRect(redX, 150, 40, 40);
	return canvas.transferToImageBitmap();
}

function reddestOf(picture: ImageBitmap): number {
	const { context } = readableCanvas(size);
	context.drawImage(picture, 0, 0);
	const { data } = context.getImageData(0, 0, size.width, size.height);
	let most = 0;
	for (let at = 0; at < data.length; at += 4)
		most = Math.max(most, (data[at] as number) - (data[at + 2] as number));
	return most;
}

test.each([
	["in the scene, which the camera moves", 1],
	["that lies over the film", 0],
])("takes away what is %s", (_name, share) => {
	const eraser = new FilmEraser();
	const mask = readableCanvas(size);
	mask.context.fillRect(292, 142, 56, 56);
	eraser.setThing(mask.canvas.transferToImageBitmap(), pictureOf(0, 300));
	for (let cameraX = 0; cameraX <= 60; cameraX += 6) {
		const picture = pictureOf(cameraX, 300 - share * cameraX);
		expect(reddestOf(picture)).toBeGreaterThan(200);
		expect(reddestOf(eraser.erase(picture, cameraX / 60))).toBeLessThan(60);
	}
});

test("waits for the scene that the thing is in, and tells when it never came", () => {
	const eraser = new FilmEraser();
	const mask = readableCanvas(size);
	mask.context.fillRect(292, 142, 56, 56);
	eraser.setThing(mask.canvas.transferToImageBitmap(), pictureOf(0, 300));
	const { canvas, context } = readableCanvas(size);
	const other = () => {
		context.fillStyle = "#f00";
		context.fillRect(0, 0, size.width, size.height);
		return canvas.transferToImageBitmap();
	};
	expect(reddestOf(eraser.erase(other(), 0))).toBe(255);
	expect(eraser.erasure().erased).toBe(0);
	expect(reddestOf(eraser.erase(pictureOf(0, 300), 0))).toBeLessThan(60);
	expect(reddestOf(eraser.erase(other(), 0))).toBe(255);
	expect(eraser.erasure()).toEqual({
		erased: 1,
		sought: 1,
		overFaces: 0,
		isDoubtful: false,
	});
});

test("tells where people may see that something is missing", () => {
	const eraser = new FilmEraser();
	const colourful = () => {
		const { canvas, context } = readableCanvas(size);
		for (let y = 0; y < size.height; y += 10)
			for (let x = 0; x < size.width; x += 10) {
				context.fillStyle = `hsl(${(x * 0.6) % 360} 90% ${20 + ((x * y) % 60)}%)`;
				context.fillRect(x, y, 10, 10);
			}
		return canvas.transferToImageBitmap();
	};
	const mask = readableCanvas(size);
	mask.context.fillRect(200, 80, 240, 200);
	eraser.setThing(mask.canvas.transferToImageBitmap(), colourful());
	for (let time = 0; time < 2; time += 0.5) eraser.erase(colourful(), time);
	expect(eraser.erasure().isDoubtful).toBe(true);
});

test("stays calm when somebody walks past, and follows the light", () => {
	const eraser = new FilmEraser();
	const mask = readableCanvas(size);
	mask.context.fillRect(292, 142, 56, 56);
	const pictureAt = (time: number) => {
		const { canvas, context } = readableCanvas(size);
		context.drawImage(pictureOf(0, 300), 0, 0);
		context.fillStyle = "#000";
		context.fillRect(time * 24 - 80, 220, 50, 140);
		context.fillStyle = `rgb(255 255 255 / ${time}%)`;
		context.fillRect(0, 0, size.width, size.height);
		return canvas.transferToImageBitmap();
	};
	const shadesAt = (time: number) => {
		const { context } = readableCanvas(size);
		context.drawImage(eraser.erase(pictureAt(time), time / 30), 0, 0);
		return context.getImageData(296, 146, 48, 48).data;
	};
	eraser.setThing(mask.canvas.transferToImageBitmap(), pictureAt(0));
	let before = shadesAt(0);
	const first = before;
	for (let time = 1; time < 30; time++) {
		const now = shadesAt(time);
		expect(differenceOf(before, now)).toBeLessThan(3);
		before = now;
	}
	// A third of the way to white.
	const lighter = first.map((value) => value + (255 - value) * 0.29);
	expect(differenceOf(lighter, before)).toBeLessThan(8);
});

const differenceOf = (one: Uint8ClampedArray, other: Uint8ClampedArray) =>
	one.reduce(
		(sum, value, at) => sum + Math.abs(value - (other[at] as number)),
		0,
	) / one.length;

test("leaves whoever passes before it whole, and tells when it was lost", () => {
	const eraser = new FilmEraser();
	const mask = readableCanvas(size);
	mask.context.fillRect(292, 142, 56, 56);
	eraser.setThing(mask.canvas.transferToImageBitmap(), pictureOf(0, 300));
	const brightnessAt = (picture: ImageBitmap, time: number) => {
		const { context } = readableCanvas(size);
		context.drawImage(eraser.erase(picture, time), 0, 0);
		const { data } = context.getImageData(310, 160, 20, 20);
		return data.reduce((sum, value) => sum + value, 0) / data.length;
	};
	const passing = (barX: number) => {
		const { canvas, context } = readableCanvas(size);
		context.drawImage(pictureOf(0, 300), 0, 0);
		context.fillStyle = "#fff";
		context.fillRect(barX, 40, 90, 300);
		return canvas.transferToImageBitmap();
	};
	const places = [0, 90, 180, 270, 360];
	const seen = places.map((x, at) => brightnessAt(passing(x), at / 10));
	expect(seen.map((value) => value > 250)).toEqual([
		false,
		false,
		false,
		true,
		false,
	]);
	expect(eraser.erasure().lostSec).toBeUndefined();
	// It has jumped away.
	for (let time = 1; time < 3; time += 0.5)
		eraser.erase(pictureOf(0, 500), time);
	expect(eraser.erasure().lostSec).toBe(1);
});

test("leaves a picture whole in which it lies over a face, and tells from when on", () => {
	const eraser = new FilmEraser();
	const mask = readableCanvas(size);
	mask.context.fillRect(292, 142, 56, 56);
	eraser.setThing(mask.canvas.transferToImageBitmap(), pictureOf(0, 300));
	// Somebody comes, stands behind it, and goes on.
	const places = [
		[0.1, 0.3],
		[0.3, 0.3],
		[0.45, 0.3],
		[0.45, 0.1],
		// It lies over the hair.
		[0.45, 0.56],
		[0.8, 0.3],
	] as const;
	const isErased = places.map(([x, y], time) => {
		const face = { x, y, width: 0.1, height: 0.25 };
		const picture = eraser.erase(pictureOf(0, 300), time, [face]);
		return reddestOf(picture) < 60;
	});
	expect(isErased).toEqual([true, true, false, true, false, true]);
	expect(eraser.erasure()).toMatchObject({ overFaces: 2, lostSec: 2 });
});

test.each([
	["a small part of where a head may be", 0.25, true],
	["most of somebody's head", 0.1, false],
])("knows a guessed head from a face: over %s", (_name, width, isErased) => {
	const eraser = new FilmEraser();
	const mask = readableCanvas(size);
	mask.context.fillRect(292, 142, 56, 56);
	eraser.setThing(mask.canvas.transferToImageBitmap(), pictureOf(0, 300));
	const head = { x: 0.5 - width / 2, y: 0.3, width, height: 2.5 * width };
	const guess = { ...head, isGuessed: true };
	const picture = eraser.erase(pictureOf(0, 300), 0, [guess]);
	expect(reddestOf(picture) < 60).toBe(isErased);
});

test("takes letters that lie over the film away in every scene, and leaves what comes after them", () => {
	const eraser = new FilmEraser();
	const write = (context: OffscreenCanvasRenderingContext2D) => {
		context.font = "bold 60px sans-serif";
		context.fillStyle = "#f00";
		context.fillText("SALE", 200, 200);
	};
	const mask = readableCanvas(size);
	write(mask.context);
	const sceneAt = (cameraX: number, hasText: boolean) => {
		const { canvas, context } = readableCanvas(size);
		context.drawImage(pictureOf(cameraX, -100), 0, 0);
		// Some letters lie on a plain ground, others don't.
		context.fillStyle = "#667";
		context.fillRect(0, 0, 290, size.height);
		if (hasText) write(context);
		return canvas.transferToImageBitmap();
	};
	const covered = mask.canvas.transferToImageBitmap();
	eraser.setThing(covered, sceneAt(0, true), undefined, "text");
	const scenes = [0, 30, 300, -200, -80, 160];
	for (const [second, cameraX] of scenes.entries()) {
		const erased = eraser.erase(sceneAt(cameraX, true), second);
		expect(reddestOf(erased)).toBeLessThan(60);
	}
	const after = sceneAt(100, false);
	expect(eraser.erase(after, scenes.length)).toBe(after);
	const erased = scenes.length;
	expect(eraser.erasure()).toMatchObject({ erased, sought: erased });
	expect(eraser.erasure().lostSec).toBeUndefined();
});

test("goes with letters on a wall that the camera moves", () => {
	const eraser = new FilmEraser();
	const write = (context: OffscreenCanvasRenderingContext2D, x: number) => {
		context.font = "bold 60px sans-serif";
		context.fillStyle = "#f00";
		context.fillText("SALE", x, 200);
	};
	const mask = readableCanvas(size);
	write(mask.context, 200);
	const sceneAt = (cameraX: number) => {
		const { canvas, context } = readableCanvas(size);
		context.drawImage(pictureOf(cameraX, -100), 0, 0);
		write(context, 200 - cameraX);
		return canvas.transferToImageBitmap();
	};
	const covered = mask.canvas.transferToImageBitmap();
	eraser.setThing(covered, sceneAt(0), undefined, "text");
	for (let cameraX = 0; cameraX <= 60; cameraX += 3) {
		const erased = eraser.erase(sceneAt(cameraX), cameraX / 60);
		expect(reddestOf(erased)).toBeLessThan(60);
	}
});

test("leaves a slowly moving scene whole before and after its text", () => {
	const eraser = new FilmEraser();
	const write = (context: OffscreenCanvasRenderingContext2D) => {
		context.font = "bold 60px sans-serif";
		context.fillStyle = "#f00";
		context.fillText("SALE", 200, 200);
	};
	const mask = readableCanvas(size);
	write(mask.context);
	const sceneAt = (cameraX: number, hasText: boolean) => {
		const { canvas, context } = readableCanvas(size);
		context.drawImage(pictureOf(cameraX, -100), 0, 0);
		if (hasText) write(context);
		return canvas.transferToImageBitmap();
	};
	const covered = mask.canvas.transferToImageBitmap();
	eraser.setThing(covered, sceneAt(0, true), undefined, "text");
	for (let at = 0; at < 16; at++) {
		const hasText = at > 1 && at < 6;
		const picture = sceneAt(at / 2, hasText);
		const erased = eraser.erase(picture, at / 8);
		if (hasText) expect(reddestOf(erased)).toBeLessThan(60);
		else expect(erased).toBe(picture);
	}
	expect(eraser.erasure().lostSec).toBeUndefined();
});

test.each([
	["", 0],
	[", also when the camera darkens them", 0.3],
])("takes who walks through a scene from its pictures%s", (_name, darkest) => {
	const eraser = new FilmEraser();
	const sceneAt = (time: number, hasWalker = true) => {
		const { canvas, context } = readableCanvas(size);
		context.drawImage(pictureOf(0, -100), 0, 0);
		context.fillStyle = "#f00";
		// Legs and arms move.
		if (hasWalker)
			context.fillRect(40 + time * 15, 120, 40, 90 + (time % 2) * 12);
		const dark = darkest * Math.sin((time / 23) * Math.PI);
		context.fillStyle = `rgb(0 0 0 / ${dark})`;
		context.fillRect(0, 0, size.width, size.height);
		return canvas.transferToImageBitmap();
	};
	for (let time = 0; time < 24; time++) eraser.lookAhead(sceneAt(time), time);
	const mask = readableCanvas(size);
	mask.context.fillRect(66, 116, 48, 98);
	eraser.setThing(mask.canvas.transferToImageBitmap(), sceneAt(2));
	const { context } = readableCanvas(size);
	const pixelsOf = (picture: ImageBitmap) => {
		context.drawImage(picture, 0, 0);
		return context.getImageData(0, 100, size.width, 140).data;
	};
	for (let time = 0; time < 24; time++) {
		const erased = pixelsOf(eraser.erase(sceneAt(time), time));
		expect(differenceOf(pixelsOf(sceneAt(time, false)), erased)).toBeLessThan(
			1,
		);
	}
	expect(eraser.erasure().lostSec).toBeUndefined();
});

/** Grass, somebody in red who waves and throws a ball, and somebody who may come. */
function onGrass(time: number, otherX?: number) {
	const { canvas, context } = readableCanvas(size);
	context.fillStyle = "#4a7a34";
	context.fillRect(0, 0, size.width, size.height);
	let seed = 5;
	for (let blade = 0; blade < 9000; blade++) {
		seed = (seed * 48271) % 2147483647;
		context.fillStyle = seed % 2 ? "#42702e" : "#528339";
		context.fillRect(seed % 640, (seed >> 10) % 360, 2, 5);
	}
	const ball = { left: 0.58, top: 0.3 + 0.1 * Math.sin(time * 6) };
	const somebody = { left: 0.42, top: 0.25, width: 0.11, height: 0.5 };
	const things = [
		{ kind: 0, area: somebody },
		{ kind: 32, area: { ...ball, width: 0.04, height: 0.07 } },
	];
	const draw = (color: string, ...[x, y, width, height]: number[]) => {
		context.fillStyle = color;
		context.fillRect(x ?? 0, y ?? 0, width ?? 0, height ?? 0);
	};
	if (time >= 0) {
		draw("#f00", 280, 100, 40, 160);
		draw("#e22", 320, 130 + 25 * Math.sin(time * 9), 16, 12);
		draw("#fff", ball.left * 640, ball.top * 360, 26, 26);
	}
	if (otherX !== undefined) {
		draw("#c11", otherX, 95, 44, 170);
		const left = (otherX - 4) / 640;
		things.push({
			kind: 0,
			area: { left, top: 0.25, width: 0.08, height: 0.5 },
		});
	}
	return { picture: canvas.transferToImageBitmap(), things };
}

const eraserOnGrass = (otherAt: (time: number) => number | undefined) => {
	const eraser = new FilmEraser();
	for (let look = 0; look <= 24; look++) {
		const { picture, things } = onGrass(look / 10, otherAt(look / 10));
		eraser.lookAhead(picture, look / 10, look % 4 ? undefined : things);
	}
	const mask = readableCanvas(size);
	// Much wider than who is meant.
	mask.context.fillRect(250, 80, 110, 200);
	const { picture } = onGrass(0, otherAt(0));
	eraser.setThing(mask.canvas.transferToImageBitmap(), picture);
	return eraser;
};

test("makes up the grass behind somebody who never leaves it, and takes their ball along", () => {
	const eraser = eraserOnGrass(() => undefined);
	const coarse = (picture: ImageBitmap) => {
		const { context } = readableCanvas({ width: 64, height: 36 });
		context.drawImage(picture, 0, 0, 64, 36);
		return context.getImageData(0, 0, 64, 36).data;
	};
	const grass = coarse(onGrass(-1).picture);
	for (let time = 0; time < 2.4; time += 0.16) {
		const seen = coarse(eraser.erase(onGrass(time).picture, time));
		const most = seen.reduce(
			(most, value, at) => Math.max(most, Math.abs(value - (grass[at] ?? 0))),
			0,
		);
		expect(most).toBeLessThan(30);
	}
	expect(eraser.erasure().lostSec).toBeUndefined();
});

test("stops for good where somebody else can't be told from who goes, and tells when", () => {
	const otherAt = (time: number) => 560 - 160 * time;
	const eraser = eraserOnGrass(otherAt);
	const isRed = [0.2, 0.8, 2.2].map((time) => {
		const { picture } = onGrass(time, otherAt(time));
		const erased = eraser.erase(picture, time);
		const { context } = readableCanvas(size);
		context.drawImage(erased, 0, 0);
		const [red = 0, green = 0] = context.getImageData(290, 200, 1, 1).data;
		return red > 2 * green;
	});
	expect(isRed).toEqual([false, false, true]);
	const { lostSec = 0 } = eraser.erasure();
	expect(lostSec).toBeGreaterThan(0.8);
	expect(lostSec).toBeLessThan(1.8);
});
