import type { Film } from "../home/films.ts";

const tall = { size: [480, 850], bitsPerPixel: 1.6 } satisfies Partial<Film>;

/** By the name of the file. Without words, so that they speak every language. */
export const films: Record<string, Film> = {
	welcome: {
		...tall,
		shots: [
			{
				photo: "peaks",
				seconds: 1.9,
				from: [0.5, 0.46, 1.02],
				to: [0.58, 0.4, 1.2],
				transition: ["whip2", 0.4],
			},
			{
				photo: "balloon",
				seconds: 1.6,
				from: [0.5, 0.5, 1],
				to: [0.5, 0.44, 1.14],
				transition: ["zoom2", 0.4],
			},
			{
				photo: "parrot",
				seconds: 1.6,
				from: [0.32, 0.45, 1.1],
				to: [0.34, 0.42, 1],
				transition: ["circle2", 0.5],
			},
			{
				photo: "sunset",
				seconds: 2.2,
				from: [0.5, 0.45, 1.2],
				to: [0.5, 0.45, 1.02],
			},
		],
		filters: [{ name: "golden", intensity: 45 }],
	},
	films: {
		...tall,
		shots: [
			{
				photo: "beach",
				seconds: 1.6,
				from: [0.5, 0.5, 1],
				to: [0.5, 0.54, 1.1],
				transition: ["page2", 0.6],
			},
			{
				photo: "brushes",
				seconds: 1.6,
				from: [0.4, 0.5, 1.02],
				to: [0.5, 0.48, 1.12],
				transition: ["tornPaper", 0.7],
			},
			{
				photo: "dogs",
				seconds: 1.7,
				from: [0.46, 0.4, 1.5],
				to: [0.5, 0.42, 1.2],
				transition: ["filmRoll2", 0.8],
			},
			{
				photo: "sunflower",
				seconds: 1.6,
				from: [0.42, 0.5, 1.1],
				to: [0.42, 0.5, 1],
			},
		],
		stickers: [
			{
				name: "red-heart",
				startSec: 2.2,
				endSec: 3.5,
				at: [0.76, 0.2, 0.26, 10],
				animation: "bounce",
			},
		],
	},
	photos: {
		...tall,
		shots: [
			{
				photo: "dog",
				seconds: 5.6,
				from: [0.6, 0.5, 1],
				to: [0.58, 0.48, 1.1],
			},
		],
		filters: [
			{ name: "mono", startSec: 1.1, endSec: 2.2 },
			{ name: "golden", startSec: 2.2, endSec: 3.4 },
			{ name: "neon2", startSec: 3.4, endSec: 4.6 },
		],
	},
	templates: {
		...tall,
		shots: [
			{
				photo: "dandelion",
				seconds: 5.4,
				from: [0.4, 0.5, 1.1],
				to: [0.5, 0.5, 1.1],
			},
		],
		insets: [
			{
				photo: "balloon",
				startSec: 0,
				endSec: 5.4,
				at: [0.62, 0.47, 0.62, 5],
			},
			{
				photo: "sunflower",
				startSec: 0.6,
				endSec: 5.2,
				at: [0.37, 0.2, 0.6, -6],
				animation: "bounce",
			},
			{
				photo: "dog",
				startSec: 1.2,
				endSec: 5.2,
				at: [0.35, 0.74, 0.6, -4],
				animation: "bounce",
			},
		],
	},
	start: {
		...tall,
		shots: [
			{
				photo: "dandelion",
				seconds: 3,
				from: [0.36, 0.5, 1.1],
				to: [0.5, 0.5, 1.18],
				transition: ["crossfade", 0.6],
			},
			{
				photo: "sunset",
				seconds: 3,
				from: [0.5, 0.45, 1.16],
				to: [0.5, 0.45, 1.04],
			},
		],
		effects: [{ name: "fireflies", startSec: 0, endSec: 3 }],
	},
};
