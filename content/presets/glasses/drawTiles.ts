/*
 * Draws a tile per pair of glasses, seen from nearby on a drawn person. The styles come from the
 * presets where these have one, and from a table here for the others. Sizes in a style are
 * fractions of the face's width, which `drawGlasses` turns into units of the drawing. The glasses
 * go in with the hair, as that is painted last and so lies over the eyes.
 */
import {
	type GlassesStyle,
	lensEdge,
} from "../../../engine/photo/retouch/glasses/glassesStyle.ts";
import {
	type DrawnPerson,
	drawnPerson,
	drawSvgs,
	plainHair,
} from "../drawnPerson.ts";
import { presets } from "./presets.ts";

/**
 * Known by identity, not by its colours: `drawGlasses` compares with this very array, so a copy
 * with equal values would be painted almost opaque.
 */
const clear = ["#e8f2ff", "#ffffff"] as const;

/** How those look that the phone can't draw on photos. */
const painted: Readonly<Record<string, GlassesStyle>> = {
	sunOversized: {
		lens: { outline: "square", width: 0.375, height: 0.31 },
		bridge: 0.1,
		rim: { color: "#24160f", thickness: 0.026 },
		glass: ["#2a2521", "#6c5c4e"],
	},
	sunRound: {
		lens: { outline: "round", width: 0.315, height: 0.295 },
		bridge: 0.15,
		rim: { color: "#2a2b30", thickness: 0.01 },
		glass: ["#24406a", "#5b8fc9"],
	},
	catEye: {
		lens: { outline: "catEye", width: 0.345, height: 0.255 },
		bridge: 0.12,
		rim: { color: "#4a0e1a", thickness: 0.032 },
		glass: ["#2a2423", "#544442"],
	},
	classic: {
		lens: { outline: "wayfarer", width: 0.35, height: 0.28 },
		bridge: 0.12,
		rim: { color: "#17171a", thickness: 0.034 },
		glass: clear,
	},
	boldRound: {
		lens: { outline: "round", width: 0.34, height: 0.33 },
		bridge: 0.13,
		rim: { color: "#141416", thickness: 0.044 },
		glass: clear,
	},
	rectangle: {
		lens: { outline: "square", width: 0.37, height: 0.22 },
		bridge: 0.11,
		rim: { color: "#20242c", thickness: 0.024 },
		glass: clear,
	},
};

/** Where the eyes of a drawn person are, and how wide the face. */
const [middle, eyes, width] = [100, 91, 68];

/**
 * With lenses 0.35 wide and a bridge of 0.12, each centre lies 0.235 of 68, about 16, from the
 * middle: at x = 84 and 116, close to the drawn eyes.
 */
function drawGlasses(style: GlassesStyle): string {
	const { lens, bridge, rim, glass } = style;
	const aside = (lens.width + bridge) / 2;
	const isClear = glass === clear;
	const edge = lensEdge(style).map(([x, y]) => [x * width, y * width]);
	// Keeps thin rims visible in a small tile: 0.01 of 68 is 0.68, which becomes 1.6.
	const line = Math.max(1.6, rim.thickness * width);
	// The outline is written once and mirrored by the scale of -1. The second path is the arm,
	// which ends at half the face's width from the middle.
	const sides = [-1, 1].map(
		(
			side,
		) => `<g transform="translate(${middle + side * aside * width} ${eyes}) scale(${side} 1)">
<path d="M${edge.join("L")}Z" fill="${glass[0]}" fill-opacity="${isClear ? 0.25 : 0.96}" stroke="${rim.color}" stroke-width="${line}"/>
<path d="M${(lens.width / 2) * width} -4L${(0.5 - aside) * width} -3" stroke="${rim.color}" stroke-width="${line * 0.8}"/></g>`,
	);
	const half = (bridge / 2) * width;
	return `${sides.join("")}<path d="M${middle - half} ${eyes - 4}Q${middle} ${eyes - 7} ${middle + half} ${eyes - 4}" fill="none" stroke="${rim.color}" stroke-width="${line}"/>`;
}

type Tile = [
	hair: keyof typeof plainHair,
	hairColor: string,
	skin: DrawnPerson["skin"],
	backdrop: string,
];

const tiles: Readonly<Record<keyof typeof presets.glasses, Tile>> = {
	sunClassic: ["short", "#4c2f21", "light", "#87aecb"],
	aviator: ["short", "#1b1514", "dark", "#f0c05a"],
	tortoise: ["long", "#6b4430", "light", "#9ccbb2"],
	sunOversized: ["long", "#2b2220", "tan", "#e6a3b6"],
	sunRound: ["short", "#a4562f", "light", "#e3c16f"],
	catEye: ["long", "#2b2220", "brown", "#8fb8b0"],
	browline: ["short", "#2b2220", "tan", "#b6a0cf"],
	classic: ["short", "#2b2220", "brown", "#efb98a"],
	boldRound: ["long", "#a4562f", "light", "#92a8d1"],
	rectangle: ["short", "#4c2f21", "tan", "#a9c27d"],
};

export function drawTiles(size: number): Promise<Record<string, string>> {
	const drawings = Object.entries(presets.glasses).map(([id, preset]) => {
		const [hair, hairColor, skin, backdrop] =
			tiles[id as keyof typeof presets.glasses];
		// With neither style the person is drawn without glasses, and no error tells of it.
		const style = "retouch" in preset ? preset.retouch : painted[id];
		const svg = drawnPerson({
			skin,
			backdrop,
			hairColor,
			seen: "nearby",
			hair: `<path d="${plainHair[hair]}" fill="${hairColor}"/>${style ? drawGlasses(style) : ""}`,
		});
		return [id, svg];
	});
	return drawSvgs(Object.fromEntries(drawings), size);
}
