import type { GlassesStyle } from "../../../engine/photo/retouch/glasses/glassesStyle.ts";
import type { PresetTable } from "../preset.ts";

/** Glasses of ordinary lenses hide nothing; sunglasses are dark, more so above. */
const clear = {
	top: "#e8f0ff",
	bottom: "#ffffff",
	dark: [0, 0],
	shine: 0.07,
} as const;
const sun = {
	top: "#0d0f14",
	bottom: "#2a2622",
	dark: [0.95, 0.82],
	shine: 0.1,
} as const;

export const presets = {
	glasses: {
		classic: {
			name: "Classic",
			prompt:
				"The person wears black acetate glasses with squarish lenses. Everything else stays as it is.",
			retouch: {
				lens: { outline: "wayfarer", width: 0.373, height: 0.285 },
				bridge: 0.13,
				rim: { color: "#17171a", thickness: 0.028, below: 0.02 },
				glass: clear,
			},
		},
		tortoise: {
			name: "Tortoise",
			prompt:
				"The person wears brown tortoiseshell glasses with rounded lenses. Everything else stays as it is.",
			retouch: {
				lens: { outline: "panto", width: 0.362, height: 0.3 },
				bridge: 0.14,
				rim: {
					color: "#4a2a16",
					spots: "#b5712e",
					thickness: 0.026,
					below: 0.021,
				},
				glass: clear,
			},
		},
		boldRound: {
			name: "Bold",
			prompt:
				"The person wears thick round black glasses. Everything else stays as it is.",
			retouch: {
				lens: { outline: "round", width: 0.352, height: 0.32 },
				bridge: 0.14,
				rim: { color: "#141416", thickness: 0.03 },
				glass: clear,
			},
		},
		rectangle: {
			name: "Office",
			prompt:
				"The person wears narrow rectangular dark glasses. Everything else stays as it is.",
			retouch: {
				lens: { outline: "rectangle", width: 0.383, height: 0.225 },
				bridge: 0.12,
				rim: { color: "#20242c", thickness: 0.018 },
				glass: clear,
			},
		},
		browline: {
			name: "Retro",
			prompt:
				"The person wears glasses with a heavy dark upper rim and a thin lower one. Everything else stays as it is.",
			retouch: {
				lens: { outline: "panto", width: 0.367, height: 0.28 },
				bridge: 0.13,
				rim: { color: "#1b1411", thickness: 0.036, below: 0.006 },
				glass: clear,
			},
		},
		catEye: {
			name: "Cat eye",
			prompt:
				"The person wears dark red cat-eye glasses. Everything else stays as it is.",
			retouch: {
				lens: { outline: "catEye", width: 0.389, height: 0.29 },
				bridge: 0.12,
				rim: { color: "#5e0f1e", thickness: 0.028, below: 0.018 },
				glass: clear,
			},
		},
		aviator: {
			name: "Pilot",
			prompt:
				"The person wears golden pilot sunglasses with green lenses. Everything else stays as it is.",
			retouch: {
				lens: { outline: "aviator", width: 0.399, height: 0.34 },
				bridge: 0.12,
				rim: { color: "#a67c34", thickness: 0.013, isMetal: true, bar: true },
				glass: {
					top: "#161c14",
					bottom: "#4c5438",
					dark: [0.94, 0.78],
					shine: 0.07,
				},
			},
		},
		sunClassic: {
			name: "Sunglasses",
			prompt:
				"The person wears classic black sunglasses. Everything else stays as it is.",
			retouch: {
				lens: { outline: "wayfarer", width: 0.389, height: 0.3 },
				bridge: 0.12,
				rim: { color: "#0e0e10", thickness: 0.03, below: 0.022 },
				glass: sun,
			},
		},
		sunOversized: {
			name: "Diva",
			prompt:
				"The person wears very large brown sunglasses. Everything else stays as it is.",
			retouch: {
				lens: { outline: "square", width: 0.41, height: 0.345 },
				bridge: 0.1,
				rim: { color: "#2c1810", spots: "#6a3c1e", thickness: 0.024 },
				glass: {
					top: "#2a1a14",
					bottom: "#70503e",
					dark: [0.95, 0.75],
					shine: 0.06,
				},
			},
		},
		sunRound: {
			name: "Blue",
			prompt:
				"The person wears small round sunglasses with blue lenses. Everything else stays as it is.",
			retouch: {
				lens: { outline: "round", width: 0.347, height: 0.32 },
				bridge: 0.15,
				rim: { color: "#22242a", thickness: 0.014, isMetal: true },
				glass: {
					top: "#0c1d38",
					bottom: "#28558f",
					dark: [0.92, 0.7],
					shine: 0.1,
				},
			},
		},
	},
} as const satisfies PresetTable<GlassesStyle>;
