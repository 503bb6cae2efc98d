/*
 * Lists the emotions to choose from in a single group, each with a name and a prompt that puts the
 * expression into words.
 */
import type { PresetTable } from "../preset.ts";

/**
 * The ids match the keys of the drawn tiles, so one that is added or renamed needs the same change
 * there.
 */
export const presets: PresetTable = {
	Emotions: {
		smile: { name: "Smile", prompt: "a warm smile with closed lips" },
		happy: {
			name: "Happy",
			prompt: "a broad, happy laugh that shows the upper teeth",
		},
		calm: {
			name: "Calm",
			prompt: "a calm and friendly look, with a relaxed mouth and no smile",
		},
		surprised: {
			name: "Surprised",
			prompt: "surprise, with raised brows, wide eyes and an open mouth",
		},
		doubtful: {
			name: "Doubtful",
			prompt: "doubt, with one raised brow and a mouth drawn to one side",
		},
		kiss: { name: "Kiss", prompt: "lips pursed for a kiss, and smiling eyes" },
		sad: {
			name: "Sad",
			prompt: "sadness, with the inner brows raised and the mouth turned down",
		},
		angry: {
			name: "Angry",
			prompt: "anger, with brows drawn together and lips pressed tight",
		},
	},
};
