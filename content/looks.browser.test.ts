/*
 * Draws every look that the catalogs ship over two painted scenes and judges it by its pixels.
 * `shippedLooks` fetches a catalog with its sources, a function for each kind puts faults into
 * words, and the test gathers them for all looks before it compares, so that one run names them
 * all. Each look is also drawn by a preview and by a film, which have to agree. All drawings are
 * read back through one shared canvas, so a picture's pixels must be taken before the next is
 * drawn.
 */
import { afterAll, expect, test } from "vitest";
import type { Picture } from "../engine/media/media.ts";
import { planFrame } from "../engine/render/plan/planFrame.ts";
import { Renderer } from "../engine/render/renderer.ts";
import { parseContentData } from "../src/content/catalog/contentData.ts";
import { type Look, lookLength, lookProject } from "./previews/lookProject.ts";

/**
 * Both sides have to be multiples of 8, as `blocks` divides them into 20 × 12 whole blocks.
 */
const width = 160;
const height = 96;
/**
 * Two milliseconds before the end, so that the moment still lies within the look.
 */
const end = lookLength - 0.002;

/** The pixels of a drawn moment: red, green, blue and opacity. */
type Pixels = Uint8ClampedArray;

const canvas = new OffscreenCanvas(width, height);
const context = canvas.getContext("2d", {
	willReadFrequently: true,
}) as OffscreenCanvasRenderingContext2D;
/**
 * Every call returns its own copy, so earlier pixels outlast later drawings.
 */
const pixels = (): Pixels => context.getImageData(0, 0, width, height).data;

/** A scene with all that pictures have: soft shades, strong colours, edges and skin. */
function scene(sky: string, ground: string, thing: string): ImageBitmap {
	const light = context.createLinearGradient(0, 0, 0, height);
	light.addColorStop(0, sky);
	// From 0.6 to 0.62 is about two pixels of 96, which makes the horizon a hard edge between two
	// soft shades.
	light.addColorStop(0.6, "#e8dcc8");
	light.addColorStop(0.62, ground);
	light.addColorStop(1, "#15120f");
	context.fillStyle = light;
	context.fillRect(0, 0, width, height);
	for (const [i, color] of [thing, "#c68863", "#f4f4f0"].entries()) {
		context.fillStyle = color;
		context.fillRect(22 + i * 44, 30 + i * 9, 26, 34);
	}
	// Takes the pixels out of the canvas and leaves it blank for the next scene.
	return canvas.transferToImageBitmap();
}

/**
 * The order counts: the names go to the plan and the pixels to `first` and `second` in just this
 * order.
 */
const images = {
	first: scene("#2f6fb5", "#4d7a35", "#c22f2a"),
	second: scene("#7a3560", "#a0672c", "#1f9c94"),
};
const pictures = new Map(
	Object.entries(images).map(([name, image]): [string, Picture] => [
		name,
		{
			image,
			width,
			height,
			rotation: 0,
			flipped: false,
			timeSec: 0,
			// Does nothing, because the same pictures serve every drawing of all tests.
			close() {},
		},
	]),
);
const [first, second] = Object.values(images).map((image) => {
	context.drawImage(image, 0, 0);
	return pixels();
}) as [Pixels, Pixels];

/**
 * A look that asks for a file fails instead of waiting for one.
 */
const noFiles = () => Promise.reject(new Error("Looks need no files"));
const size = () => new OffscreenCanvas(width, height);
/**
 * Only the preview gets a third argument; without it a look that can't be drawn makes the drawing
 * fail.
 */
const preview = new Renderer(size(), noFiles, () => {});
const film = new Renderer(size(), noFiles);
afterAll(() => {
	preview.close();
	film.close();
});

const planOf = (look: Look, timeSec: number) =>
	planFrame(lookProject(look, { width, height }, Object.keys(images)), timeSec);

async function shown(look: Look, timeSec: number): Promise<Pixels> {
	await preview.draw(planOf(look, timeSec), pictures);
	context.drawImage(preview.canvas, 0, 0);
	return pixels();
}

/** Fails where a look can't be drawn, which a preview leaves out. */
async function saved(look: Look, timeSec: number): Promise<Pixels> {
	await film.draw(planOf(look, timeSec), pictures);
	const frame = await film.capture(0, 1);
	context.drawImage(frame, 0, 0);
	frame.close();
	return pixels();
}

/**
 * A picture in blocks of 8 × 8 pixels: films keep colours at half the size, so single
 * pixels differ.
 */
function blocks(picture: Pixels): number[] {
	const sums = new Array<number>((width * height * 3) / 64).fill(0);
	for (let i = 0; i < width * height; i++) {
		// The pixel at x 17, y 9 has i = 1457: block row 1 gives 20, column 17 >> 3 gives 2, so it
		// counts towards block 22.
		const block = (Math.floor(i / width / 8) * width) / 8 + ((i % width) >> 3);
		for (let color = 0; color < 3; color++)
			sums[block * 3 + color] =
				(sums[block * 3 + color] as number) +
				(picture[i * 4 + color] as number) / 64;
	}
	return sums;
}

/** How far two pictures are apart in their colours, from 0 to 255. */
function distance(a: Pixels, b: Pixels): number {
	// The sum runs over opacity too but is divided by three colours, so the result is only right
	// for pictures of equal opacity.
	let sum = 0;
	for (let i = 0; i < a.length; i++)
		sum += Math.abs((a[i] as number) - (b[i] as number));
	return sum / (width * height * 3);
}

const black = new Uint8ClampedArray(first.length).fill(0);
// Opaque like the scenes: with an opacity of 0, black would seem 85 further away from every
// picture.
for (let i = 3; i < black.length; i += 4) black[i] = 255;

interface Shipped {
	name: string;
	look: Look;
}

async function shippedLooks(
	kind: Look["kind"],
	folder: string,
): Promise<Shipped[]> {
	const path = `packages/${folder}/config.json`;
	const catalog = parseContentData(
		path,
		await (await fetch(`/${path}`)).json(),
	);
	const items = catalog.sections.flatMap(({ mediaItems }) => mediaItems);
	return Promise.all(
		items.flatMap(({ metadata }) => {
			// The first attachment is the look's source file.
			const file = metadata.attachments?.[0];
			// Some catalogs offer the looks of others as well.
			if (!file?.startsWith(`packages/${folder}`)) return [];
			return fetch(`/${file}`)
				.then((response) => response.text())
				.then((source) => ({
					name: file.slice(file.lastIndexOf("/") + 1),
					look: { kind, source, uniforms: metadata.uniforms },
				}));
		}),
	);
}

/** What is wrong with a look, in words. */
type Faults = (look: Look) => Promise<(string | false)[]>;

/**
 * On the scale of `distance`, 4 is a barely visible change, and 50 away from black is the least
 * light a filter may leave.
 */
async function filterFaults(look: Look) {
	const picture = await shown(look, 0);
	return [
		distance(picture, first) < 4 && "changes nothing",
		distance(picture, black) < 50 && "is too dark",
	];
}

async function effectFaults(look: Look) {
	let change = 0;
	let light = 255;
	// An effect may rest at times, so one moment that changes enough will do, while a single
	// moment that is nearly black is a fault.
	for (const timeSec of [0, 0.3, 1.1, 2.6, 4.2]) {
		const picture = await shown(look, timeSec);
		change = Math.max(change, distance(picture, first));
		light = Math.min(light, distance(picture, black));
	}
	const without = await shown({ ...look, intensity: 0 }, 1.1);
	return [
		change < 1.5 && "changes nothing",
		light < 12 && "turns black",
		distance(without, first) > 1 && "is there without any strength",
	];
}

/**
 * The end may differ by 3 and not just 1, since it is drawn slightly before the transition is
 * over.
 */
async function transitionFaults(look: Look) {
	const middle = await shown(look, lookLength / 2);
	return [
		distance(await shown(look, 0), first) > 1 && "does not start with a clip",
		distance(await shown(look, end), second) > 3 && "does not end with a clip",
		Math.min(distance(middle, first), distance(middle, second)) < 3 &&
			"has no middle",
	];
}

async function animationFaults(look: Look) {
	const faults: (string | false)[] = [];
	// `rests` holds the moments when the untouched picture must show: an entrance rests at its
	// end, an exit at its beginning, a combination at both.
	for (const [part, rests] of [
		["start", [end]],
		["end", [0]],
		["combo", [0, end]],
	] as const) {
		let change = 0;
		for (const timeSec of [0.05, 0.2, 0.5, 0.8, 0.95])
			change = Math.max(
				change,
				distance(await shown({ ...look, part }, timeSec), first),
			);
		faults.push(change < 1.5 && `does nothing as ${part}`);
		for (const timeSec of rests) {
			const rest = await shown({ ...look, part }, timeSec);
			faults.push(distance(rest, first) > 2 && `never rests as ${part}`);
		}
	}
	return faults;
}

test.each<[Look["kind"], string, Faults]>([
	["filter", "gui_editor/assets/filters", filterFaults],
	["effect", "gui_editor_video/assets/effects", effectFaults],
	["effect", "gui_editor/assets/effects", effectFaults],
	["effect", "gui_editor_video/assets/ai_video_editing", effectFaults],
	["transition", "gui_editor_video/assets/video_transitions", transitionFaults],
	["animation", "gui_editor_video/assets/animations", animationFaults],
])(
	"each %s of %s does what it should, and a film shows it like its preview",
	async (kind, folder, faultsOf) => {
		const looks = await shippedLooks(kind, folder);
		// An empty catalog would otherwise pass without a single look being drawn.
		expect(looks.length).toBeGreaterThan(0);
		const faults: string[] = [];
		for (const { name, look } of looks) {
			for (const fault of await faultsOf(look))
				if (fault) faults.push(`${name} ${fault}`);
			const inPreview = blocks(await shown(look, 0.4));
			const inFilm = blocks(await saved(look, 0.4));
			// The worst block decides, not the average, so a difference in one corner counts too.
			const apart = Math.max(
				...inFilm.map((value, i) => Math.abs(value - (inPreview[i] as number))),
			);
			if (apart > 16)
				faults.push(`${name} differs by ${apart.toFixed(1)} in a film`);
		}
		expect(faults).toEqual([]);
	},
);
