/*
 * Offers hair looks as prompts for a model, in two sections that a catalog shows as tabs. The
 * entries have no `retouch`, so they carry nothing for the phone's own engine. `makeCatalog.mjs`
 * turns each id into the tile name `ID.webp` and keeps the tiles of both sections in one folder,
 * so an id must not occur in both.
 */
import type { PresetTable } from "../preset.ts";

/**
 * Prompts for styles describe the whole cut, while those for colours begin with "the same cut and
 * length as now", so that a dye leaves the shape alone. No two prompts may be equal, here or in
 * another catalog, since the test compares the words of all the catalogs it lists.
 */
export const presets: PresetTable = {
	Styles: {
		bob: {
			name: "Bob",
			prompt: "a sleek chin-length bob with a side parting",
		},
		longWaves: {
			name: "Long Waves",
			prompt: "long hair in loose, shining waves over the shoulders",
		},
		straight: {
			name: "Long & Straight",
			prompt: "long, perfectly straight hair with a middle parting",
		},
		bangs: {
			name: "Bangs",
			prompt:
				"shoulder-length hair with full, straight bangs above the eyebrows",
		},
		pixie: {
			name: "Pixie Cut",
			prompt: "a short pixie cut with a soft fringe swept to one side",
		},
		curls: {
			name: "Curls",
			prompt: "shoulder-length hair in tight, springy natural curls",
		},
		afro: { name: "Afro", prompt: "a full, round afro" },
		ponytail: {
			name: "High Ponytail",
			prompt: "hair brushed back tightly into a long, high ponytail",
		},
		bun: {
			name: "Top Knot",
			prompt: "all hair gathered in a neat knot on top of the head",
		},
		braids: {
			name: "Braids",
			prompt: "two long braids that fall over the shoulders",
		},
		quiff: {
			name: "Quiff",
			prompt: "short sides and a full quiff brushed up from the forehead",
		},
		slicked: {
			name: "Slicked Back",
			prompt: "medium-length hair slicked back with a slight shine",
		},
		buzz: {
			name: "Buzz Cut",
			prompt: "a buzz cut, a few millimetres long all over",
		},
		shaved: { name: "Shaved Head", prompt: "a smoothly shaved head" },
	},
	Colors: {
		platinum: {
			name: "Platinum",
			prompt: "the same cut and length as now, dyed platinum blonde",
		},
		honey: {
			name: "Honey Blonde",
			prompt: "the same cut and length as now, in warm honey blonde",
		},
		copper: {
			name: "Copper",
			prompt: "the same cut and length as now, in bright copper red",
		},
		chestnut: {
			name: "Chestnut",
			prompt: "the same cut and length as now, in rich chestnut brown",
		},
		raven: {
			name: "Raven Black",
			prompt: "the same cut and length as now, in deep, shining black",
		},
		silver: {
			name: "Silver",
			prompt: "the same cut and length as now, in even silver grey",
		},
		rose: {
			name: "Rose Pink",
			prompt: "the same cut and length as now, dyed soft rose pink",
		},
		ocean: {
			name: "Ocean Blue",
			prompt: "the same cut and length as now, dyed deep ocean blue",
		},
	},
};
