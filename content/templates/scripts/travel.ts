import type { TemplateScript } from "../script.ts";

export const travel: readonly TemplateScript[] = [
	{
		id: "5b7f0d52-3c1e-4a6b-9f0e-6d2a41c8b001",
		name: "Out There",
		song: ["open_sky", 12],
		shots: [
			"balloon 4 in zoom",
			"peaks 4 left whip",
			"temple 2 punch",
			"stream 2 punch whipUp",
			"beach 4 up zoom",
			"sunset 6 out",
		],
		words: [
			{ say: "Out there", look: "slam", beats: [0.5, 4], at: [0.5, 0.3, 0.92] },
			{
				say: "until sunset",
				look: "postcard",
				beats: [16.5, 22],
				at: [0.5, 0.27, 0.9],
			},
		],
		filters: [{ name: "golden", percent: 45 }],
		cover: 2.5,
	},
];
