import type { TemplateScript } from "../script.ts";

export const seasons: readonly TemplateScript[] = [
	{
		id: "4717ed01-4f1b-4e1d-87bc-1769b958a319",
		name: "Snowed In",
		song: ["snow_globe", 4],
		shots: [
			"peaks 6 in blur2",
			"owl 6 out blur2",
			"coffee 6 left blur2",
			"cat 9 in",
		],
		words: [
			{
				say: "Let it snow",
				look: "chalk2",
				beats: [0.8, 6],
				at: [0.5, 0.24, 0.86],
			},
			{
				say: "we stay in",
				look: "chalk2",
				beats: [19, 27],
				at: [0.5, 0.24, 0.8],
			},
		],
		filters: [{ name: "nordic", percent: 75 }],
		effects: [{ name: "snow2" }],
		cover: 4,
	},
	{
		id: "ddef5d2b-4c15-4a4b-99da-19709df3d4dd",
		name: "Summer Feeling",
		song: ["sunny_side2", 4],
		format: "square",
		shots: [
			"beach 4 in push",
			"citrus 2 punch",
			"parrot 2 punch",
			"balloon 4 left push",
			"sunflower 6 out",
		],
		words: [
			{
				say: "Hello summer",
				look: "seventies",
				beats: [0.4, 3.5],
				at: [0.5, 0.3, 0.84],
			},
		],
		stickers: [
			{
				name: "drawn-sun",
				beats: [0.8, 3.5],
				at: [0.82, 0.76, 0.31, 0],
			},
			{
				name: "word-good-vibes",
				beats: [13, 18],
				at: [0.5, 0.78, 0.7, -4],
				comes: "bounce",
			},
		],
		filters: [{ name: "summer79", percent: 70 }],
		cover: 7,
	},
	{
		id: "1987b33b-18c6-48b8-89fc-207f3e6586d0",
		name: "Falling Leaves",
		isRetired: true,
		song: ["long_road_home", 4],
		shots: [
			"autumn 4 left crossfade",
			"path 4 up crossfade",
			"owl 4 in crossfade",
			"books 6 out",
		],
		words: [
			{
				say: "Golden days",
				look: "letter",
				beats: [0.6, 8],
				at: [0.5, 0.24, 0.84],
			},
		],
		stickers: [
			{
				name: "fallen-leaf",
				beats: [1, 12],
				at: [0.16, 0.84, 0.28, -20],
				comes: "fall",
			},
			{
				name: "maple-leaf",
				beats: [2, 12],
				at: [0.84, 0.78, 0.28, 18],
				comes: "fall",
			},
		],
		filters: [{ name: "spice", percent: 75 }],
		cover: 4,
	},
	{
		id: "0e46ccaa-190d-4126-a4be-0315035d7f70",
		name: "Breathe",
		song: ["still_water", 2],
		format: "wide",
		shots: [
			"stream 4 in crossfade",
			"dandelion 4 left crossfade",
			"sunset 6 out",
		],
		words: [
			{
				say: "breathe in",
				look: "whisper2",
				beats: [0.5, 4],
				at: [0.5, 0.5, 0.4],
			},
			{
				say: "breathe out",
				look: "whisper2",
				beats: [4.5, 8],
				at: [0.5, 0.5, 0.42],
			},
		],
		filters: [{ name: "mist", percent: 55 }],
		cover: 2.5,
	},
];
