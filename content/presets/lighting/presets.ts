import type { LightPlan } from "../../../engine/photo/retouch/light/lightPlan.ts";
import type { PresetTable } from "../preset.ts";

/** Light that a photo is seen in anew: first what suits all photos, then lamps for people. */
export const presets = {
	lighting: {
		goldenHour: {
			name: "Golden hour",
			prompt:
				"Relight the photo with warm low sun from the side and behind, glowing edges of the hair, golden haze. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#fff0dc", light: 0.8 },
				behind: { color: "#ffdca8", light: 0.95 },
				lamps: [{ from: [1, -0.35, 0.6], color: "#ffbe6a", light: 1.4 }],
				haze: { at: [0.95, 0.1], color: "#ffb25a", light: 0.7 },
			},
		},
		sunset: {
			name: "Sunset",
			prompt:
				"Relight the photo with the last red sun from one side, a pink and orange sky all around. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#ffdcc8", light: 0.95 },
				behind: { color: "#ffc4a0", light: 0.85 },
				lamps: [{ from: [-1, -0.1, 0.6], color: "#ffa878", light: 1.4 }],
				haze: { at: [0.05, 0.3], color: "#ff8050", light: 0.6 },
			},
		},
		softbox: {
			name: "Studio",
			prompt:
				"Relight the photo with a large studio softbox from above, clean skin tones, a calm grey backdrop. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#ffffff", light: 0.72 },
				behind: { color: "#f6f6ff", light: 0.46 },
				lamps: [
					{ from: [0.45, -0.65, 0.9], color: "#fff8f0", light: 1.4 },
					{ from: [-0.8, 0, 0.8], color: "#f2f6ff", light: 0.25 },
				],
			},
		},
		neon: {
			name: "Neon",
			prompt:
				"Relight the photo with pink neon light from one side and blue neon light from the other, dark surroundings. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#c8b8f0", light: 0.45 },
				behind: { color: "#9c8ce0", light: 0.36 },
				lamps: [
					{ from: [-1, -0.1, 0.4], color: "#ff70c0", light: 1.7 },
					{ from: [1, -0.1, 0.4], color: "#58a8ff", light: 1.7 },
				],
			},
		},
	},
} as const satisfies PresetTable<LightPlan>;
