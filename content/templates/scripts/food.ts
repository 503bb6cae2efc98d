import type { TemplateScript } from "../script.ts";

export const food: readonly TemplateScript[] = [
	{
		id: "b0ca372c-7ffb-4c63-b7fb-cb0d99e42dc2",
		name: "Secret Recipe",
		song: ["pocket_money", 12],
		shots: [
			"pancakes 4 out",
			"citrus 4 left pushUp",
			"fig 4 in pushUp",
			"coffee 4 right pushUp",
			"pancakes 6 in",
		],
		words: [
			{
				say: "Grandma’s secret",
				look: "highlight",
				beats: [0.4, 4],
				at: [0.5, 0.17, 0.92],
			},
			{
				say: "1. Squeeze",
				look: "marker",
				beats: [4.4, 8],
				at: [0.5, 0.17, 0.8],
			},
			{
				say: "2. Slice",
				look: "marker",
				beats: [8.4, 12],
				at: [0.5, 0.17, 0.62],
			},
			{
				say: "3. Pour",
				look: "marker",
				beats: [12.4, 16],
				at: [0.5, 0.17, 0.66],
			},
			{
				say: "Enjoy!",
				look: "highlight",
				beats: [16.4, 22],
				at: [0.5, 0.17, 0.8],
			},
		],
		stickers: [
			{
				name: "drooling-face",
				beats: [17.5, 22],
				at: [0.78, 0.8, 0.39, 8],
				comes: "bounce",
			},
		],
		filters: [{ name: "bakery", percent: 55 }],
		cover: 11,
	},
	{
		id: "129b749a-d769-4f88-8a30-221cfa038351",
		name: "Table for Two",
		song: ["corner_cafe", 4],
		format: "portrait",
		shots: [
			"sushi 4 left cover",
			"citrus 4 in cover",
			"fig 4 out cover",
			"pancakes 8 in",
		],
		words: [
			{
				say: "Table for two",
				look: "magazine",
				beats: [0.5, 4],
				at: [0.5, 0.22, 0.9],
			},
			{
				say: "and dessert",
				look: "magazine",
				beats: [12.5, 20],
				at: [0.5, 0.22, 0.8],
			},
		],
		filters: [{ name: "spice", percent: 60 }],
		cover: 3,
	},
	{
		id: "b5f43dcb-323b-4b9c-8b22-869149e14084",
		name: "First Coffee",
		song: ["rainy_window2", 1],
		shots: ["coffee 4 in crossfade", "books 4 left crossfade", "cat 6 out"],
		words: [
			{
				say: "first, coffee",
				look: "typewriter2",
				beats: [0.6, 7],
				at: [0.5, 0.17, 0.84],
			},
		],
		filters: [{ name: "cafe", percent: 75 }],
		effects: [{ name: "filmGrain", percent: 50 }],
		cover: 3,
	},
];
