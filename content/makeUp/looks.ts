/*
 * Holds the catalog of make-up that can be chosen, as plain data. Small functions build one look
 * for one part of the face, and `makeUpItems` combines them into items, grouped by section.
 * `drawMakeUp` walks the same record and files its tiles by item id alone, so an id has to be
 * unique across all sections; that is why the single parts carry prefixes such as `blushRose`
 * beside the set `rosy`. Nothing here draws or keeps state.
 */
import type {
	MakeUpLook,
	MakeUpPart,
} from "../../engine/photo/retouch/face/makeUp/makeUpParts.ts";

/**
 * One choice in a section. Names may repeat, as "Rose" does for blush, eye shadow and highlight,
 * because the id in the record tells items apart.
 */
export interface MakeUpItem {
	name: string;
	/**
	 * A single part has one look here, a set has one for each part it covers. The order is kept
	 * when the list is passed on for drawing.
	 */
	looks: readonly MakeUpLook[];
}

/**
 * All sets share this one object, so it must not be changed in place. It has no section of its
 * own: the type of `makeUpItems` leaves it out, and it is only worn as the base of a set.
 */
const foundation: MakeUpLook = { part: "foundation" };
/**
 * Without a second value the lips get a gloss of 0, as in "Red"; the catalog goes up to 0.45 for
 * "Gloss". `lips("#bb1428")` gives `{ part: "lips", color: "#bb1428", gloss: 0 }`.
 */
const lips = (color: string, gloss = 0): MakeUpLook => ({
	...{ part: "lips", color, gloss },
});
/**
 * Every set passes `true` for `high`, while among the single blushes only "Lifted" and "Bronze"
 * do.
 */
const blush = (color: string, high = false): MakeUpLook => ({
	...{ part: "blush", color, high },
});
/**
 * The lid comes first and the crease second, and the catalog keeps the crease the darker of the
 * two. Swapped colours would still pass the type check, as both are strings.
 */
const shadow = (lid: string, crease: string, lower = false): MakeUpLook => ({
	...{ part: "eyeShadow", lid, crease, lower },
});
/**
 * The catalog's thickness runs from 0.035 to 0.075 and its wing from 0, which is none, to 0.36 for
 * "Cat eye". As `lower` comes last, a liner that sets it has to name its colour too, as "Kohl"
 * does.
 */
const liner = (
	thickness: number,
	wing: number,
	color = "#140d0d",
	lower = false,
): MakeUpLook => ({
	...{ part: "eyeliner", color, thickness, wing, lower },
});
/**
 * Lengths in the catalog run from 0.2 for "Natural" to 0.4 for "Stage". `lower` is set for "Full"
 * and "Stage" and for the sets "Smoky" and "Party".
 */
const lashes = (length: number, lower = false): MakeUpLook => ({
	...{ part: "eyelashes", length, lower },
});
/**
 * The sets call this without a colour, which leaves `color` undefined, so that one set goes with
 * any hair; the single brows each name theirs.
 */
const brows = (color?: string): MakeUpLook => ({ part: "eyebrows", color });
/**
 * Worn by the four stronger sets, "Classic", "Bronze", "Smoky" and "Party", always in a brown; the
 * lighter sets do without it.
 */
const contour = (color: string): MakeUpLook => ({ part: "contour", color });
/**
 * Part of every set, in white or a pale tint that goes with its blush.
 */
const highlight = (color: string): MakeUpLook => ({ part: "highlight", color });

/** Whole make-ups first, then each part by itself. */
export const makeUpItems: Readonly<
	Record<
		"sets" | Exclude<MakeUpPart, "foundation">,
		Readonly<Record<string, MakeUpItem>>
	>
> = {
	sets: {
		natural: {
			name: "Natural",
			looks: [
				...[foundation, blush("#dc7a72", true), highlight("#fff1dd"), brows()],
				...[shadow("#c79682", "#94624f"), lips("#bd5a5e", 0.1)],
				...[liner(0.045, 0.06, "#2e1c16"), lashes(0.24)],
			],
		},
		rosy: {
			name: "Rosy",
			looks: [
				...[foundation, blush("#e56f80", true), highlight("#ffeef0"), brows()],
				...[shadow("#d4918f", "#9c5a5e"), lips("#cf4664", 0.2)],
				...[liner(0.045, 0.08, "#2e1c16"), lashes(0.26)],
			],
		},
		peach: {
			name: "Peach",
			looks: [
				...[foundation, blush("#f0845a", true), highlight("#fff0d2"), brows()],
				...[shadow("#dd9c72", "#a3623c"), lips("#e0684c", 0.25)],
				...[liner(0.045, 0.08, "#2e1c16"), lashes(0.26)],
			],
		},
		classic: {
			name: "Classic",
			looks: [
				...[
					foundation,
					contour("#80553f"),
					blush("#cf7a70", true),
					highlight("#fff1dd"),
				],
				...[shadow("#cfa68e", "#94705c"), brows(), lips("#b3152a")],
				...[liner(0.065, 0.24), lashes(0.28)],
			],
		},
		bronze: {
			name: "Bronze",
			looks: [
				...[
					foundation,
					contour("#86553a"),
					blush("#d07a66", true),
					highlight("#ffe3b0"),
				],
				...[shadow("#b98248", "#6e4526", true), brows()],
				...[lips("#ad5540", 0.2), liner(0.05, 0.14, "#21130d"), lashes(0.28)],
			],
		},
		smoky: {
			name: "Smoky",
			looks: [
				...[
					foundation,
					contour("#7a5444"),
					blush("#c07870", true),
					highlight("#fff1dd"),
				],
				...[shadow("#5e5557", "#2f2a2d", true), brows()],
				...[lips("#b0706a"), liner(0.06, 0.16, "#0d0a0b", true)],
				lashes(0.3, true),
			],
		},
		berry: {
			name: "Berry",
			looks: [
				...[foundation, blush("#c05068", true), highlight("#ffeaf0"), brows()],
				...[shadow("#a56a7c", "#6a3448"), lips("#8c1f45", 0.2)],
				...[liner(0.05, 0.15), lashes(0.28)],
			],
		},
		party: {
			name: "Party",
			looks: [
				...[
					foundation,
					contour("#7a5444"),
					blush("#dc6f8e", true),
					highlight("#ffffff"),
				],
				...[shadow("#b594b4", "#6a4a70", true), brows()],
				...[lips("#d22a72", 0.35), liner(0.07, 0.32), lashes(0.32, true)],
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
