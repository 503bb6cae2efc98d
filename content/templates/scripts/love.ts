import type { TemplateScript } from "../script.ts";

export const love: readonly TemplateScript[] = [
	{
		id: "a85d96d9-1559-41df-b2b4-85c0da65ff08",
		name: "You & Me",
		song: ["rose_petals", 4],
		shots: [
			"dogs 4 in heart2",
			"coffee 4 left blur2",
			"petals 4 up heart2",
			"sunset 6 out",
		],
		words: [
			{
				say: "You & me",
				look: "signature2",
				beats: [0.5, 4],
				at: [0.5, 0.17, 0.9],
			},
			{
				say: "always",
				look: "signature2",
				beats: [12.8, 18],
				at: [0.5, 0.17, 0.8],
			},
		],
		filters: [{ name: "rose", percent: 55 }],
		effects: [{ name: "hearts", beats: [12, 18], percent: 70 }],
		cover: 3,
	},
	{
		id: "8eb496df-f5f2-4bb5-bbde-747d0a2b40e4",
		name: "Reasons Why",
		song: ["late_bus2", 1],
		shots: ["dog 4 in", "dogsClose 4 out", "coffee 4 left", "meadow 6 in"],
		words: [
			{
				say: "Your smile",
				look: "note",
				beats: [0.5, 4],
				at: [0.5, 0.78, 0.8],
			},
			{
				say: "Your best friends",
				look: "note",
				beats: [4.3, 8],
				at: [0.5, 0.78, 0.86],
			},
			{
				say: "Coffee in bed",
				look: "note",
				beats: [8.3, 12],
				at: [0.5, 0.78, 0.82],
			},
			{
				say: "And everything else",
				look: "note",
				beats: [12.3, 18],
				at: [0.5, 0.17, 0.86],
			},
		],
		stickers: [
			{
				name: "drawn-heart",
				beats: [14, 18],
				at: [0.5, 0.72, 0.42, -6],
			},
		],
		filters: [{ name: "peach2", percent: 55 }],
		cover: 3,
	},
	{
		id: "5bbd3b1f-f567-41f7-ab02-2e476f0c6f0b",
		name: "Our Wedding",
		song: ["our_waltz", 4],
		shots: [
			"dahlia 9 in blur2",
			"dandelion 3 left blur2",
			"sunset 6 out blur2",
			"toast 3 up blur2",
			"petals 6 out",
		],
		words: [
			{
				say: "Anna & Ben\nJune 6",
				look: "invitation",
				beats: [0.5, 9],
				at: [0.5, 0.17, 0.92],
			},
			{
				say: "happily ever after",
				look: "invitation",
				beats: [21.2, 27],
				at: [0.5, 0.17, 0.9],
			},
		],
		filters: [{ name: "porcelain2", percent: 60 }],
		effects: [{ name: "petals", percent: 70 }],
		cover: 8,
	},
	{
		id: "dcfb0024-ba2a-4309-af0e-ad5899b7e29c",
		name: "Thank You",
		song: ["first_snow", 4],
		format: "portrait",
		shots: [
			"sunflower 4 in crossfade",
			"coffee 4 left crossfade",
			"dahlia 4 out",
		],
		words: [
			{
				say: "Thank you",
				look: "handwriting",
				beats: [0.5, 4],
				at: [0.5, 0.25, 0.86],
			},
			{
				say: "for everything",
				look: "handwriting",
				beats: [8.3, 12],
				at: [0.5, 0.25, 0.86],
			},
		],
		filters: [{ name: "soft2", percent: 70 }],
		effects: [{ name: "sparkles", percent: 50 }],
		cover: 3,
	},
];
