import type { photos } from "./photos.mjs";

type Photo = keyof typeof photos;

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
				transition: ["zoom", 0.5],
			},
			{
				photo: "stream",
				seconds: 2.4,
				from: [0.5, 0.7, 1.25],
				to: [0.5, 0.42, 1.25],
				transition: ["whip", 0.4],
			},
			{
				photo: "sunset",
				seconds: 3.2,
				from: [0.5, 0.45, 1.25],
				to: [0.5, 0.45, 1.02],
			},
		],
		texts: [
			{
				words: "Out there",
				style: "rise",
				startSec: 0.5,
				endSec: 2.8,
				at: [0.5, 0.5, 0.62],
			},
			{
				words: "until sunset",
				style: "words",
				startSec: 5.7,
				endSec: 7.8,
				at: [0.5, 0.72, 0.5],
			},
		],
		filters: [{ name: "golden", intensity: 55 }],
	},
	header_colours: {
		size: wide,
		shots: [
			{
				photo: "brushes",
				seconds: 2.2,
				from: [0.42, 0.5, 1.02],
				to: [0.5, 0.42, 1.2],
				transition: ["circle", 0.5],
			},
			{
				photo: "fig",
				seconds: 2.2,
				from: [0.58, 0.52, 1.45],
				to: [0.55, 0.5, 1.08],
				transition: ["push", 0.4],
			},
			{
				photo: "dandelion",
				seconds: 2.6,
				from: [0.36, 0.5, 1.18],
				to: [0.55, 0.5, 1.18],
				transition: ["wipe", 0.5],
			},
			{
				photo: "autumn",
				seconds: 2.2,
				from: [0.5, 0.45, 1.2],
				to: [0.5, 0.45, 1.02],
			},
		],
		texts: [
			{
				words: "More colour",
				style: "banner",
				startSec: 0.2,
				endSec: 1.9,
				at: [0.5, 0.55, 0.7],
			},
		],
		filters: [{ name: "vivid", intensity: 20 }],
	},
	header_friends: {
		size: wide,
		shots: [
			{
				photo: "dogs",
				seconds: 3.2,
				from: [0.5, 0.42, 1],
				to: [0.46, 0.36, 1.5],
				transition: ["whip", 0.4],
			},
			{
				photo: "dogs",
				seconds: 2.6,
				from: [0.6, 0.5, 2.5],
				to: [0.62, 0.52, 2.1],
				transition: ["crossfade", 0.6],
			},
			{
				photo: "dogs",
				seconds: 2.4,
				from: [0.5, 0.42, 1.25],
				to: [0.5, 0.42, 1],
			},
		],
		texts: [
			{
				words: "Anybody home?",
				style: "typewriter",
				startSec: 0.5,
				endSec: 2.8,
				at: [0.76, 0.28, 0.5],
			},
			{
				words: "Walk time!",
				style: "pop",
				startSec: 5.9,
				endSec: 7.2,
				at: [0.76, 0.28, 0.5],
			},
		],
		filters: [{ name: "golden", intensity: 50 }],
	},
	words: {
		size: tall,
		shots: [
			{
				photo: "dandelion",
				seconds: 5.6,
				from: [0.28, 0.45, 1.02],
				to: [0.31, 0.42, 1.3],
			},
		],
		texts: [
			{
				words: "make a wish",
				style: "words",
				startSec: 0.4,
				endSec: 5.2,
				at: [0.5, 0.78, 0.94],
			},
		],
	},
	stickers: {
		size: tall,
		shots: [
			{
				photo: "dogs",
				seconds: 5.6,
				from: [0.46, 0.42, 1.02],
				to: [0.46, 0.42, 1.06],
			},
		],
		stickers: [
			{
				name: "crown",
				startSec: 0.4,
				endSec: 5.3,
				at: [0.47, 0.205, 0.27, 4],
				animation: "fall",
			},
			{
				name: "red-heart",
				startSec: 1.2,
				endSec: 5.2,
				at: [0.8, 0.33, 0.26, 12],
				animation: "bounce",
			},
			{
				name: "paw-prints",
				startSec: 2,
				endSec: 5.1,
				at: [0.28, 0.74, 0.34, -14],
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
				photo: "peaks",
				seconds: 6,
				from: [0.32, 0.5, 1.05],
				to: [0.62, 0.5, 1.05],
			},
		],
		filters: [
			{ name: "golden", startSec: 0.9, endSec: 2.2 },
			{ name: "rose", startSec: 2.2, endSec: 3.5 },
			{ name: "mono", startSec: 3.5, endSec: 4.8 },
		],
	},
	transitions: {
		size: tall,
		shots: [
			{
				photo: "fig",
				seconds: 1.7,
				from: [0.56, 0.52, 1.02],
				to: [0.56, 0.52, 1.2],
				transition: ["circle", 0.5],
			},
			{
				photo: "brushes",
				seconds: 1.7,
				from: [0.45, 0.5, 1.02],
				to: [0.5, 0.5, 1.15],
				transition: ["whip", 0.45],
			},
			{
				photo: "drum",
				seconds: 1.7,
				from: [0.5, 0.6, 1.15],
				to: [0.5, 0.6, 1.02],
				transition: ["zoom", 0.5],
			},
			{
				photo: "stream",
				seconds: 1.9,
				from: [0.55, 0.5, 1.02],
				to: [0.5, 0.5, 1.15],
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
		filters: [{ name: "night", startSec: 0, endSec: 5.6, intensity: 55 }],
		insets: [
			{
				photo: "peaks",
				startSec: 0.2,
				endSec: 5.3,
				at: [0.46, 0.19, 0.8, -4],
				animation: "bounce",
			},
			{
				photo: "stream",
				startSec: 0.7,
				endSec: 5.3,
				at: [0.55, 0.5, 0.8, 3],
				animation: "bounce",
			},
			{
				photo: "sunset",
				startSec: 1.2,
				endSec: 5.3,
				at: [0.45, 0.81, 0.8, -3],
				animation: "bounce",
			},
		],
	},
	effects: {
		size: tall,
		shots: [
			{
				photo: "sunset",
				seconds: 5.6,
				from: [0.5, 0.5, 1.2],
				to: [0.52, 0.48, 1.02],
			},
		],
		effects: [
			{ name: "lightLeak", startSec: 0, endSec: 3.2 },
			{ name: "tape", startSec: 3.2, endSec: 4.4 },
			{ name: "grain", startSec: 4.4, endSec: 5.6 },
		],
		texts: [
			{
				words: "golden hour",
				style: "echo",
				startSec: 0.5,
				endSec: 3.2,
				at: [0.5, 0.2, 0.84],
			},
		],
	},
};
