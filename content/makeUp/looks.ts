import type {
	MakeUpLook,
	MakeUpPart,
} from "../../engine/photo/retouch/face/makeUpParts.ts";

export interface MakeUpItem {
	name: string;
	looks: readonly MakeUpLook[];
}

const lips = (color: string, gloss = 0): MakeUpLook => ({
	...{ part: "lips", color, gloss },
});
const blush = (color: string, high = false): MakeUpLook => ({
	...{ part: "blush", color, high },
});
const shadow = (lid: string, crease: string, lower = false): MakeUpLook => ({
	...{ part: "eyeShadow", lid, crease, lower },
});
const liner = (
	thickness: number,
	wing: number,
	color = "#140d0d",
	lower = false,
): MakeUpLook => ({
	...{ part: "eyeliner", color, thickness, wing, lower },
});
const lashes = (length: number, lower = false): MakeUpLook => ({
	...{ part: "eyelashes", length, lower },
});
const brows = (color: string): MakeUpLook => ({ part: "eyebrows", color });
const contour = (color: string): MakeUpLook => ({ part: "contour", color });
const highlight = (color: string): MakeUpLook => ({ part: "highlight", color });

/** Whole make-ups first, then each part by itself. */
export const makeUpItems: Readonly<
	Record<"sets" | MakeUpPart, Readonly<Record<string, MakeUpItem>>>
> = {
	sets: {
		natural: {
			name: "Natural",
			looks: [
				...[blush("#d9877a"), highlight("#fff1dd"), brows("#5b4335")],
				...[lips("#bd6f6c"), lashes(0.2)],
			],
		},
		rosy: {
			name: "Rosy",
			looks: [
				...[blush("#e07f8c"), highlight("#ffeef0"), brows("#5b4335")],
				...[shadow("#d9a3a0", "#a86a6c"), lips("#d0566f", 0.15), lashes(0.24)],
			],
		},
		peach: {
			name: "Peach",
			looks: [
				...[blush("#ee9168"), highlight("#fff0d2"), brows("#614636")],
				...[shadow("#e3ac84", "#b07048"), lips("#e0775c", 0.25), lashes(0.22)],
			],
		},
		classic: {
			name: "Classic",
			looks: [
				...[contour("#80553f"), blush("#cf7a70", true), highlight("#fff1dd")],
				...[brows("#46332a"), lips("#b3152a")],
				...[liner(0.06, 0.26), lashes(0.28)],
			],
		},
		bronze: {
			name: "Bronze",
			looks: [
				...[contour("#86553a"), blush("#c97a55", true), highlight("#ffe3b0")],
				...[shadow("#b98248", "#6e4526", true), brows("#4c382c")],
				...[lips("#ad6048", 0.2), liner(0.04, 0.12, "#2c1a12"), lashes(0.26)],
			],
		},
		smoky: {
			name: "Smoky",
			looks: [
				...[contour("#7a5444"), blush("#c07870", true), highlight("#fff1dd")],
				...[shadow("#5e5557", "#2f2a2d", true), brows("#3d2e28")],
				...[lips("#b9807a"), liner(0.055, 0.16, "#0d0a0b", true)],
				lashes(0.3, true),
			],
		},
		berry: {
			name: "Berry",
			looks: [
				...[blush("#b9566c"), highlight("#ffeaf0"), brows("#46332a")],
				...[shadow("#a56a7c", "#6a3448"), lips("#8c1f45", 0.2)],
				...[liner(0.04, 0.15), lashes(0.26)],
			],
		},
		party: {
			name: "Party",
			looks: [
				...[contour("#7a5444"), blush("#dc6f8e", true), highlight("#ffffff")],
				...[shadow("#b58fd6", "#5c3f8f", true), brows("#3d2e28")],
				...[lips("#d22a72", 0.35), liner(0.07, 0.32), lashes(0.34, true)],
			],
		},
	},
	lips: {
		nude: { name: "Nude", looks: [lips("#b97a6c")] },
		rosewood: { name: "Rosewood", looks: [lips("#a85560")] },
		coral: { name: "Coral", looks: [lips("#e56a55", 0.15)] },
		pink: { name: "Pink", looks: [lips("#dc5c86", 0.25)] },
		red: { name: "Red", looks: [lips("#bb1428")] },
		cherry: { name: "Cherry", looks: [lips("#8f0f26", 0.3)] },
		wine: { name: "Wine", looks: [lips("#6a1830")] },
		plum: { name: "Plum", looks: [lips("#702a50", 0.15)] },
		gloss: { name: "Gloss", looks: [lips("#d4837e", 0.45)] },
	},
	blush: {
		blushRose: { name: "Rose", looks: [blush("#dd7a86")] },
		blushPeach: { name: "Peach", looks: [blush("#ee9168")] },
		blushBerry: { name: "Berry", looks: [blush("#b9506c")] },
		blushLifted: { name: "Lifted", looks: [blush("#d2756f", true)] },
		blushBronze: { name: "Bronze", looks: [blush("#c27448", true)] },
	},
	eyeShadow: {
		shadowSand: { name: "Sand", looks: [shadow("#d8b491", "#a87a55")] },
		shadowRose: { name: "Rose", looks: [shadow("#d79a9c", "#a05c64")] },
		shadowGold: { name: "Gold", looks: [shadow("#d6a548", "#85592a")] },
		shadowCopper: {
			name: "Copper",
			looks: [shadow("#b9683c", "#6d3520", true)],
		},
		shadowMauve: { name: "Mauve", looks: [shadow("#a98aa8", "#65486a")] },
		shadowGreen: { name: "Forest", looks: [shadow("#7f9a72", "#3e5840")] },
		shadowBlue: { name: "Ocean", looks: [shadow("#6d95bd", "#2f4d78")] },
		shadowSmoke: { name: "Smoke", looks: [shadow("#5e5557", "#2b2629", true)] },
	},
	eyeliner: {
		linerFine: { name: "Fine", looks: [liner(0.035, 0)] },
		linerWing: { name: "Wing", looks: [liner(0.055, 0.22)] },
		linerCat: { name: "Cat eye", looks: [liner(0.075, 0.36)] },
		linerKohl: { name: "Kohl", looks: [liner(0.045, 0.08, "#0d0a0b", true)] },
		linerBrown: { name: "Brown", looks: [liner(0.045, 0.14, "#4a2a1a")] },
		linerBlue: { name: "Blue", looks: [liner(0.055, 0.2, "#1d3f8f")] },
	},
	eyelashes: {
		lashesNatural: { name: "Natural", looks: [lashes(0.2)] },
		lashesLong: { name: "Long", looks: [lashes(0.3)] },
		lashesFull: { name: "Full", looks: [lashes(0.28, true)] },
		lashesStage: { name: "Stage", looks: [lashes(0.4, true)] },
	},
	eyebrows: {
		browsBlonde: { name: "Blonde", looks: [brows("#8d6d4c")] },
		browsAuburn: { name: "Auburn", looks: [brows("#6c3d28")] },
		browsBrown: { name: "Brown", looks: [brows("#4a3428")] },
		browsBlack: { name: "Black", looks: [brows("#1f1917")] },
	},
	contour: {
		contourSoft: { name: "Soft", looks: [contour("#9a6c52")] },
		contourCool: { name: "Cool", looks: [contour("#7a5c52")] },
		contourDeep: { name: "Deep", looks: [contour("#54301f")] },
	},
	highlight: {
		highlightPearl: { name: "Pearl", looks: [highlight("#ffffff")] },
		highlightGold: { name: "Gold", looks: [highlight("#ffdf9e")] },
		highlightRose: { name: "Rose", looks: [highlight("#ffd9dc")] },
	},
};
