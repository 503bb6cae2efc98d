import { execFileSync } from "node:child_process";
import { fileURLToPath } from "node:url";
import { expect } from "vitest";
import { film } from "./film.ts";

/** What a browser's driver does for whoever walks the road. */
export interface Browser {
	/** Resolves once the page is loaded; one that is there already is loaded again. */
	open(address: string): Promise<unknown>;
	/** Runs the body of a function on the page. */
	run<Result>(script: string): Promise<Result>;
	tap(x: number, y: number): Promise<unknown>;
	/** What the app gets whenever it asks for a file. */
	choose(file: string): Promise<unknown>;
	/** All files that were saved so far. */
	saved(): Promise<string[]>;
	/** Closes what the app tells the users of this browser after their first project. */
	firstNotice?: string;
	close(): Promise<unknown>;
}

/** 512 × 512 pixels with many colours. */
const photo = fileURLToPath(
	new URL("../engine/models/fixtures/astronaut.jpg", import.meta.url),
);

/** Where to tap the last control of this name, once it stands still with nothing over it. */
const findControl = (name: string) => `
	const controls = [...document.querySelectorAll("button, textarea")];
	const control = controls.findLast((control) =>
		(control.ariaLabel ?? (control.placeholder || control.textContent)).match(${JSON.stringify(name)}) &&
		control.checkVisibility() && !control.disabled);
	if (!control) return undefined;
	control.scrollIntoView({ block: "nearest", inline: "nearest" });
	const before = control.getBoundingClientRect();
	await new Promise((done) => setTimeout(done, 200));
	const { x, y, width, height } = control.getBoundingClientRect();
	const point = [x + width / 2, y + height / 2];
	const isFree = control.contains(document.elementFromPoint(...point));
	return isFree && x === before.x && y === before.y ? point : undefined;`;

const openProjects = `
	const { held } = await navigator.locks.query();
	return held.filter(({ name }) => name.startsWith("klipora-project")).length;`;

const write = (text: string) => `
	document.querySelector("textarea").focus();
	document.execCommand("insertText", false, ${JSON.stringify(text)});`;

const stepOn = (pictures: number) => `
	for (let i = 0; i < ${pictures}; i++)
		document.body.dispatchEvent(new KeyboardEvent("keydown", { key: "ArrowRight", bubbles: true }));`;

/** Edits, closes, opens and saves a photo and a film, and looks at what was saved. */
export async function walkTheRoad(
	browser: Browser,
	address: string,
): Promise<void> {
	/** The control whose name begins so, when it can be tapped. */
	const find = async (name: string) => {
		let place: [x: number, y: number] = [0, 0];
		const look = async () => {
			const found = await browser.run<typeof place>(findControl(`^${name}`));
			if (found) place = found;
			return found ? name : browser.run("return document.body.innerText");
		};
		await expect.poll(look).toBe(name);
		return place;
	};
	const tap = async (...names: string[]) => {
		for (const name of names) await browser.tap(...(await find(name)));
	};
	const whenSaved = async (count: number) => {
		await expect.poll(() => browser.saved()).toHaveLength(count);
		return (await browser.saved()).at(-1) as string;
	};

	await browser.open(address);
	await browser.choose(photo);
	await tap("Skip", "Edit Photo", "Beauty", "Makeup", "Party", "Apply");
	await tap("Adjust", "Filters", "B&W", "Noir", "Apply");
	await find("Beauty");
	await tap("Back");
	if (browser.firstNotice) await tap(browser.firstNotice);
	await find("Start Editing");
	await expect.poll(() => browser.run(openProjects)).toBe(0);
	await browser.open(address);
	await tap("\\d+/\\d+", "Save", "Save");
	const grey = pixelsOf(await whenSaved(1));
	expect(grey).toHaveLength(512 * 512);
	expect(grey.every(([r, g, b]) => r === g && g === b)).toBe(true);
	expect(likeness(faceIn(grey), faceIn(pixelsOf(photo)))).toBeGreaterThan(0.9);

	// What was open comes back.
	await browser.open(address);
	await tap("Back");
	await browser.choose(film);
	await tap("Start Editing");
	// Home has buttons of the same names as the editor.
	await find("Export");
	await tap("Text");
	// The bar hears two quick taps as one.
	await new Promise((done) => setTimeout(done, 600));
	await tap("Add Text");
	await find("Type your text");
	await browser.run(write("MMM"));
	await tap("Apply", "Back");
	await find("Stickers");
	await tap("Back", "Edit");
	await browser.run(stepOn(38));
	await tap("Split", "Delete", "Export", "Export", "Save");
	const saved = await whenSaved(2);
	expect(streamsOf(saved)).toEqual(["h264,1.5", "aac,1.5"]);
	const colors = { 0.5: [255, 0, 0], 1.3: [0, 128, 0] };
	for (const [time, color] of Object.entries(colors)) {
		const pixels = pixelsOf(saved, Number(time));
		// Firefox reads the colours of small films that don't name them like those of large ones.
		const isLike = (wanted: number[]) => (pixel: Uint8Array) =>
			wanted.every((value, i) => Math.abs(value - (pixel[i] ?? 0)) < 25);
		expect(pixels.slice(0, 320).every(isLike(color))).toBe(true);
		expect(pixels.filter(isLike([255, 255, 255])).length).toBeGreaterThan(200);
	}
}

/** How light the pixels around the photo's face are. */
const faceIn = (pixels: Uint8Array[]) =>
	Array.from({ length: 140 }, (_, y) =>
		pixels.slice((50 + y) * 512 + 190, (50 + y) * 512 + 310),
	)
		.flat()
		.map(([r = 0, g = 0, b = 0]) => r + g + b);

/** 1 when two pictures are light and dark at the same places. */
function likeness(one: number[], other: number[]): number {
	const [first = [], second = []] = [one, other].map((values) => {
		const middle = values.reduce((sum, value) => sum + value) / values.length;
		return values.map((value) => value - middle);
	});
	const product = (a: number[], b: number[]) =>
		a.reduce((sum, value, at) => sum + value * (b[at] ?? 0), 0);
	return (
		product(first, second) /
		Math.sqrt(product(first, first) * product(second, second))
	);
}

const streamsOf = (file: string) =>
	`${execFileSync("ffprobe", [..."-v error -show_entries stream=codec_name,duration -of csv=p=0".split(" "), file])}`
		.trim()
		.split("\n")
		.map((stream) => stream.replace(/(\.\d)\d*$/, "$1"));

/** Red, green and blue of each pixel. */
function pixelsOf(file: string, timeSec = 0): Uint8Array[] {
	const picture = `-ss ${timeSec} -frames:v 1 -f rawvideo -pix_fmt rgb24 -`;
	const all = execFileSync(
		"ffmpeg",
		["-v", "error", "-i", file, ...picture.split(" ")],
		{ maxBuffer: 2 ** 24 },
	);
	return Array.from({ length: all.length / 3 }, (_, at) =>
		all.subarray(3 * at, 3 * at + 3),
	);
}
