import type { pictures } from "../previews/pictures.mjs";
import type { photos } from "./photos.mjs";

type Photo = keyof typeof photos | keyof typeof pictures;

/** Where a photo is looked at, as fractions of it, and how closely: 1 fills the canvas. */
type View = [x: number, y: number, zoom: number];

export interface Shot {
	photo: Photo;
	seconds: number;
	from: View;
	to: View;
	/** How it passes into the next one. */
	transition?: [name: string, seconds: number];
	animation?: string;
}

export interface Words {
	words: string;
	style: string;
	startSec: number;
	endSec: number;
	/** Fractions of the canvas: the middle and the width. */
	at: [x: number, y: number, width: number];
}

/** From the first to the last picture where nothing else is said. */
export interface Look {
	name: string;
	startSec?: number;
	endSec?: number;
	intensity?: number;
}

export interface Inset {
	photo: Photo;
	startSec: number;
	endSec: number;
	/** Fractions of the canvas: middle, width; then degrees. */
	at: [x: number, y: number, width: number, degrees: number];
	animation?: string;
}

export interface Sticker {
	name: string;
	startSec: number;
	endSec: number;
	/** Fractions of the canvas: middle, width; then degrees. */
	at: [x: number, y: number, width: number, degrees: number];
	animation: string;
}

/** What the sliders of light and colour are set to. */
export interface Adjustment {
	startSec: number;
	endSec: number;
	values: Record<string, number>;
}

export interface Film {
	size: [width: number, height: number];
	/** In a second; fewer make a smaller file. */
	bitsPerPixel?: number;
	shots: Shot[];
	texts?: Words[];
	filters?: Look[];
	effects?: Look[];
	insets?: Inset[];
	stickers?: Sticker[];
	adjustments?: Adjustment[];
}

const wide: Film["size"] = [1008, 600];
const tall: Film["size"] = [480, 850];

/** From some values to others, so that nobody sees the steps. */
function passing(
	startSec: number,
	endSec: number,
	from: Adjustment["values"],
	to: Adjustment["values"],
): Adjustment[] {
	const steps = Math.round((endSec - startSec) * 15);
	const at = (step: number) => startSec + (step / steps) * (endSec - startSec);
	return Array.from({ length: steps }, (_, step) => ({
		startSec: at(step),
		endSec: at(step + 1),
		values: Object.fromEntries(
			Object.entries(from).map(([name, value]) => [
				name,
				Math.round(value + (((to[name] ?? 0) - value) * step) / steps),
			]),
		),
	}));
}

const grey = { saturation: -50 };
const dark = { brightness: -24, saturation: -8, contrast: -12 };

/** A view that jumps on, as in a film of few pictures. */
const jumping = (
	photo: Photo,
	[from, to]: readonly [View, View],
	pictures: number,
	seconds: number,
): Shot[] =>
	Array.from({ length: pictures }, (_, at) => {
		const between = (part: 0 | 1 | 2) =>
			from[part] + ((to[part] - from[part]) * at) / pictures;
		const view: View = [between(0), between(1), between(2)];
		return { photo, seconds: seconds / pictures, from: view, to: view };
	});

/** By the name of the file. Each shows what the editor can do, and ends near its beginning. */
export const films: Record<string, Film> = {
	header_outdoors: {
		size: wide,
		shots: [
			{
				photo: "peaks",
				seconds: 3.2,
				from: [0.5, 0.46, 1.02],
				to: [0.58, 0.4, 1.22],
				transition: ["zoom2", 0.5],
			},
			{
				photo: "stream",
				seconds: 2.4,
				from: [0.5, 0.7, 1.25],
				to: [0.5, 0.42, 1.25],
				transition: ["whip2", 0.4],
			},
			{
				photo: "sunset",
				seconds: 3.4,
				from: [0.5, 0.45, 1.25],
				to: [0.5, 0.45, 1.02],
			},
		],
		texts: [
			{
				words: "Out there",
				style: "slam",
				startSec: 0.3,
				endSec: 2.8,
				at: [0.5, 0.5, 1],
			},
			{
				words: "until sunset",
				style: "postcard",
				startSec: 5.5,
				endSec: 8,
				at: [0.5, 0.24, 1],
			},
		],
		filters: [{ name: "golden", intensity: 55 }],
	},
	header_colours: {
		size: wide,
		shots: [
			{
				photo: "brushes",
				seconds: 3,
				from: [0.42, 0.5, 1.02],
				to: [0.5, 0.42, 1.2],
				transition: ["ink", 0.6],
			},
			{
				photo: "fig",
				seconds: 2.6,
				from: [0.58, 0.52, 1.45],
				to: [0.55, 0.5, 1.08],
				transition: ["circle2", 0.5],
			},
			{
				photo: "dandelion",
				seconds: 3,
				from: [0.36, 0.5, 1.18],
				to: [0.55, 0.5, 1.18],
			},
		],
		texts: [
			{
				words: "Full color",
				style: "cutout",
				startSec: 0.3,
				endSec: 2.5,
				at: [0.5, 0.5, 1.1],
			},
		],
		filters: [{ name: "vivid2", intensity: 40 }],
	},
	header_friends: {
		size: wide,
		shots: [
			{
				photo: "dogs",
				seconds: 3.2,
				from: [0.5, 0.42, 1],
				to: [0.46, 0.36, 1.5],
				transition: ["whip2", 0.4],
			},
			{
				photo: "dogs",
				seconds: 2.6,
				from: [0.6, 0.5, 2.5],
				to: [0.62, 0.52, 2.1],
				transition: ["zoomOut2", 0.5],
			},
			{
				photo: "dogs",
				seconds: 2.6,
				from: [0.5, 0.42, 1.25],
				to: [0.5, 0.42, 1],
			},
		],
		texts: [
			{
				words: "Anybody home?",
				style: "bubble",
				startSec: 0.4,
				endSec: 2.8,
				at: [0.79, 0.36, 0.72],
			},
			{
				words: "Walk time!",
				style: "comic",
				startSec: 5.5,
				endSec: 7.3,
				at: [0.78, 0.36, 0.56],
			},
		],
		filters: [{ name: "golden", intensity: 50 }],
	},
	words: {
		size: tall,
		shots: [
			{
				photo: "beach",
				seconds: 2.4,
				from: [0.5, 0.5, 1],
				to: [0.5, 0.55, 1.1],
				transition: ["crossfade", 0.3],
			},
			{
				photo: "sushi",
				seconds: 2.3,
				from: [0.5, 0.5, 1.1],
				to: [0.55, 0.5, 1],
				transition: ["crossfade", 0.3],
			},
			{
				photo: "balloon",
				seconds: 2.4,
				from: [0.5, 0.5, 1],
				to: [0.5, 0.45, 1.1],
			},
		],
		texts: [
			{
				words: "hello summer",
				style: "seventies",
				startSec: 0.1,
				endSec: 2.2,
				at: [0.5, 0.19, 0.96],
			},
			{
				words: "dinner time",
				style: "neon",
				startSec: 2.2,
				endSec: 4.2,
				at: [0.5, 0.2, 0.96],
			},
			{
				words: "up we go",
				style: "cutout",
				startSec: 4.3,
				endSec: 6.3,
				at: [0.5, 0.1, 0.9],
			},
		],
	},
	stickers: {
		size: tall,
		shots: [
			{
				photo: "dog",
				seconds: 5.6,
				from: [0.6, 0.5, 1],
				to: [0.6, 0.5, 1.03],
			},
		],
		stickers: [
			{
				name: "crown",
				startSec: 0.3,
				endSec: 5.3,
				at: [0.29, 0.12, 0.36, -8],
				animation: "fall",
			},
			{
				name: "red-heart",
				startSec: 1,
				endSec: 5.2,
				at: [0.82, 0.16, 0.24, 12],
				animation: "bounce",
			},
			{
				name: "smiling-face-with-heart-eyes",
				startSec: 1.7,
				endSec: 5.1,
				at: [0.24, 0.72, 0.34, -12],
				animation: "pop",
			},
		],
	},
	colours: {
		size: tall,
		shots: [
			{
				photo: "brushes",
				seconds: 6,
				from: [0.4, 0.5, 1.02],
				to: [0.55, 0.48, 1.12],
			},
		],
		adjustments: [
			{ startSec: 0, endSec: 1.4, values: { saturation: -50 } },
			{ startSec: 2.8, endSec: 4.2, values: { hue: 25 } },
			{ startSec: 4.2, endSec: 5.4, values: { hue: -25 } },
		],
	},
	looks: {
		size: tall,
		shots: [
			{
				photo: "beach",
				seconds: 6,
				from: [0.5, 0.5, 1],
				to: [0.5, 0.52, 1.12],
			},
		],
		filters: [
			{ name: "golden", startSec: 0.9, endSec: 2.1 },
			{ name: "rose", startSec: 2.1, endSec: 3.3 },
			{ name: "mono", startSec: 3.3, endSec: 4.5 },
			{ name: "nordic", startSec: 4.5, endSec: 5.6 },
		],
	},
	transitions: {
		size: tall,
		shots: [
			{
				photo: "balloon",
				seconds: 1.7,
				from: [0.5, 0.5, 1],
				to: [0.5, 0.45, 1.12],
				transition: ["page2", 0.7],
			},
			{
				photo: "parrot",
				seconds: 1.9,
				from: [0.32, 0.45, 1],
				to: [0.34, 0.42, 1.1],
				transition: ["tornPaper", 0.8],
			},
			{
				photo: "sunflower",
				seconds: 1.9,
				from: [0.42, 0.5, 1.1],
				to: [0.42, 0.5, 1],
				transition: ["filmRoll2", 0.9],
			},
			{
				photo: "beach",
				seconds: 2,
				from: [0.5, 0.5, 1],
				to: [0.5, 0.55, 1.1],
			},
		],
	},
	captions: {
		size: tall,
		shots: [
			{
				photo: "dogs",
				seconds: 6,
				from: [0.36, 0.45, 1],
				to: [0.4, 0.42, 1.12],
			},
		],
		texts: [
			["Look who's there!", 0.3, 2],
			["Did you bring the ball?", 2, 3.9],
			["Then come on out!", 3.9, 5.6],
		].map(([words, startSec, endSec]) => ({
			...{ words: String(words), style: "highlight", at: [0.5, 0.76, 0.92] },
			...{ startSec: Number(startSec), endSec: Number(endSec) },
		})) as Words[],
	},
	clear: {
		size: tall,
		bitsPerPixel: 1.5,
		shots: [
			{
				photo: "sunflower",
				seconds: 6,
				from: [0.42, 0.5, 1],
				to: [0.42, 0.5, 1.08],
			},
		],
		effects: [
			{ name: "filmGrain", startSec: 0, endSec: 1.9 },
			{ name: "filmGrain", startSec: 1.9, endSec: 2.3, intensity: 50 },
			{ name: "filmGrain", startSec: 5.6, endSec: 6 },
		],
		adjustments: [
			{ startSec: 0, endSec: 1.6, values: dark },
			...passing(1.6, 2.6, dark, {}),
			...passing(5.2, 5.8, { brightness: 0, saturation: 0, contrast: 0 }, dark),
			{ startSec: 5.8, endSec: 6, values: dark },
		],
	},
	colorize: {
		size: tall,
		shots: [
			{
				photo: "parrot",
				seconds: 6.2,
				from: [0.32, 0.45, 1],
				to: [0.34, 0.42, 1.1],
			},
		],
		adjustments: [
			{ startSec: 0, endSec: 1.4, values: grey },
			...passing(1.4, 2.6, grey, { saturation: 0 }),
			...passing(5.2, 6, { saturation: 0 }, grey),
			{ startSec: 6, endSec: 6.2, values: grey },
		],
	},
	smoothMotion: {
		size: tall,
		shots: [
			...jumping(
				"car",
				[
					[0.3, 0.5, 1.1],
					[0.5, 0.5, 1.1],
				],
				9,
				2.2,
			),
			{
				photo: "car",
				seconds: 3.6,
				from: [0.5, 0.5, 1.1],
				to: [0.72, 0.5, 1.1],
			},
		],
	},
	layers: {
		size: tall,
		shots: [
			{
				photo: "autumn",
				seconds: 5.6,
				from: [0.42, 0.5, 1.1],
				to: [0.52, 0.5, 1.1],
			},
		],
		insets: [
			{
				photo: "parrot",
				startSec: 0.2,
				endSec: 5.3,
				at: [0.36, 0.2, 0.62, -6],
				animation: "bounce",
			},
			{
				photo: "balloon",
				startSec: 0.7,
				endSec: 5.3,
				at: [0.66, 0.46, 0.62, 5],
				animation: "bounce",
			},
			{
				photo: "dog",
				startSec: 1.2,
				endSec: 5.3,
				at: [0.36, 0.72, 0.62, -4],
				animation: "bounce",
			},
		],
	},
	effects: {
		size: tall,
		shots: [
			{
				photo: "stream",
				seconds: 2.3,
				from: [0.5, 0.5, 1.02],
				to: [0.5, 0.45, 1.1],
			},
			{
				photo: "car",
				seconds: 1.8,
				from: [0.4, 0.5, 1.05],
				to: [0.5, 0.5, 1.05],
			},
			{
				photo: "parrot",
				seconds: 2.1,
				from: [0.32, 0.45, 1],
				to: [0.34, 0.42, 1.1],
			},
		],
		effects: [
			{ name: "fireflies", startSec: 0, endSec: 2.3 },
			{ name: "zoomBlur2", startSec: 2.3, endSec: 4.1 },
			{ name: "neon2", startSec: 4.1, endSec: 6.2 },
		],
	},
};
