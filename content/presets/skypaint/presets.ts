/*
 * Offers skies as prompts that share one frame, in a single section, which a catalog shows without
 * a title. An id must also be a key in `skies.mjs`, since its picture is found by that name.
 */
import type { PresetTable } from "../preset.ts";

const under = (sky: string) =>
	`the same place under ${sky}, with the light that comes from it`;

/** Each has its picture, which `renderSky.mjs` makes as `skies.mjs` describes it. */
export const presets: PresetTable = {
	Skies: {
		clear: { name: "Clear", prompt: under("a clear blue sky") },
		fair: {
			name: "Fair weather",
			prompt: under("a blue sky with a few clouds"),
		},
		towers: { name: "White clouds", prompt: under("tall white clouds") },
		veils: { name: "High clouds", prompt: under("thin, high clouds") },
		sunset: { name: "Sunset", prompt: under("a sunset with glowing clouds") },
		grey: { name: "Overcast", prompt: under("a sky full of clouds") },
	},
};
