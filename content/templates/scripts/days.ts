import type { TemplateScript } from "../script.ts";

export const days: readonly TemplateScript[] = [
	{
		id: "5b7f0d52-3c1e-4a6b-9f0e-6d2a41c8b002",
		name: "Sweet Sunday",
		song: ["sunny_side", 4],
		shots: ["pancakes 4 out page", "dog 4 in heart", "sunflower 4 out"],
		words: [
			{
				say: "Sweet Sunday",
				look: "seventies",
				beats: [0.5, 6],
				at: [0.5, 0.2, 0.94],
			},
		],
		filters: [{ name: "honey", percent: 50 }],
		cover: 2.5,
	},
];
