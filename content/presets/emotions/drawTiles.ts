/*
 * Draws a tile per emotion, with a person who shows it. One table holds the expressions and one
 * the people; `drawTiles` joins them by id, lets `drawnPerson` write the SVG and has all of them
 * turned into WebP files together.
 */
import {
	type DrawnPerson,
	drawnPerson,
	drawSvgs,
	plainHair,
} from "../drawnPerson.ts";

/** Brows and mouth as lines; eyes, and what of the mouth is filled, over them. */
const looks: Readonly<Record<string, DrawnPerson["look"]>> = {
	smile: {
		brows: "M76 78Q84 73 92 78M108 78Q116 73 124 78",
		mouth: "M84 117Q100 133 116 117",
	},
	happy: {
		brows: "M76 76Q84 70 92 76M108 76Q116 70 124 76",
		eyes: "M79 91Q84.500 84 90 91M110 91Q115.500 84 121 91",
		filled: `<path d="M82 114Q100 119 118 114Q115 134 100 134Q85 134 82 114Z" fill="#7c2b2b"/><path d="M85 115.500Q100 119.500 115 115.500L113 121Q100 124 87 121Z" fill="#fff"/>`,
	},
	calm: { mouth: "M90 121Q100 123 110 121" },
	surprised: {
		brows: "M75 72Q84 64 92 71M108 71Q116 64 125 72",
		wide: true,
		filled: '<ellipse cx="100" cy="123" rx="6.500" ry="8.500" fill="#7c2b2b"/>',
	},
	doubtful: {
		brows: "M76 83Q84 80 92 84M108 75Q116 66 125 73",
		mouth: "M90 123Q101 122 111 117",
	},
	kiss: {
		eyes: "M79 90Q84.500 94 90 90M110 90Q115.500 94 121 90",
		mouth: "M98 115Q106 117 100 121Q106 124 98 127",
	},
	sad: {
		brows: "M75 81Q83 78 91 72M109 72Q117 78 125 81",
		mouth: "M88 126Q100 116 112 126",
	},
	angry: {
		brows: "M76 75Q84 78 93 84M107 84Q116 78 124 75",
		mouth: "M89 123Q100 119 111 123",
	},
};

type Tile = [
	hair: keyof typeof plainHair,
	hairColor: string,
	skin: DrawnPerson["skin"],
	backdrop: string,
];

/**
 * These keys, not those of `looks`, decide which tiles are drawn.
 */
const tiles: Readonly<Record<string, Tile>> = {
	smile: ["long", "#6b4430", "light", "#f0c05a"],
	happy: ["short", "#1b1514", "dark", "#9ccbb2"],
	calm: ["short", "#a4562f", "light", "#87aecb"],
	surprised: ["long", "#2b2220", "tan", "#efb98a"],
	doubtful: ["short", "#2b2220", "brown", "#b6a0cf"],
	kiss: ["long", "#a4562f", "light", "#e6a3b6"],
	sad: ["short", "#4c2f21", "tan", "#92a8d1"],
	angry: ["long", "#2b2220", "light", "#e8a598"],
};

export function drawTiles(size: number): Promise<Record<string, string>> {
	const drawings = Object.entries(tiles).map(
		([id, [hair, hairColor, skin, backdrop]]) => {
			// Unlike the brows, the hair must carry its colour in its own path; here both get the
			// same one.
			const drawn = `<path d="${plainHair[hair]}" fill="${hairColor}"/>`;
			// An id without a look gives undefined, which `drawnPerson` takes as no expression:
			// brows, eyes and mouth are then the usual ones. The same holds for parts that a look
			// leaves out, such as the brows of calm.
			const look = looks[id];
			return [
				id,
				drawnPerson({ skin, backdrop, hairColor, look, hair: drawn }),
			];
		},
	);
	return drawSvgs(Object.fromEntries(drawings), size);
}
