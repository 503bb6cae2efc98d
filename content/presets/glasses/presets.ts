import type { GlassesStyle } from "../../../engine/photo/retouch/glasses/glassesStyle.ts";
import type { PresetTable } from "../preset.ts";

/** Those with a style are drawn by the phone, all others by a service. */
export const presets = {
	glasses: {
		sunClassic: {
			name: "Sunglasses",
			prompt: "classic black sunglasses",
			retouch: {
				lens: { outline: "wayfarer", width: 0.34, height: 0.262 },
				bridge: 0.125,
				rim: { color: "#0e0e10", thickness: 0.034, below: 0.022 },
				glass: ["#26272a", "#3a3a3a"],
			},
		},
		aviator: {
			name: "Pilot",
			prompt: "golden pilot sunglasses with green lenses",
			retouch: {
				lens: { outline: "aviator", width: 0.365, height: 0.31 },
				bridge: 0.11,
				rim: { color: "#b39468", thickness: 0.009, isMetal: true, bar: true },
				glass: ["#2a302a", "#5a5f4a"],
			},
		},
		tortoise: {
			name: "Tortoise",
			prompt: "brown tortoiseshell sunglasses with rounded lenses",
			retouch: {
				lens: { outline: "panto", width: 0.33, height: 0.275 },
				bridge: 0.135,
				rim: { color: "#40261a", thickness: 0.03, below: 0.024 },
				glass: ["#2a2c26", "#565240"],
			},
		},
		sunOversized: {
			name: "Diva",
			prompt: "very large brown sunglasses",
		},
		sunRound: {
			name: "Blue",
			prompt: "small round sunglasses with blue lenses",
		},
		catEye: {
			name: "Cat eye",
			prompt: "dark red cat-eye sunglasses",
		},
		browline: {
			name: "Retro",
			prompt: "sunglasses with a heavy dark upper rim and a thin lower one",
			retouch: {
				lens: { outline: "wayfarer", width: 0.335, height: 0.262 },
				bridge: 0.13,
				rim: { color: "#1b1411", thickness: 0.038, below: 0.007 },
				glass: ["#26292a", "#44484a"],
			},
		},
		classic: {
			name: "Classic",
			prompt: "black acetate glasses with squarish lenses",
		},
		boldRound: {
			name: "Bold",
			prompt: "thick round black glasses",
		},
		rectangle: {
			name: "Office",
			prompt: "narrow rectangular dark glasses",
		},
	},
} as const satisfies PresetTable<GlassesStyle>;
