import type { LightPlan } from "../../../engine/photo/retouch/light/relight.ts";
import type { PresetTable } from "../preset.ts";

/** Light that a photo is seen in anew. */
export const presets = {
	lighting: {
		window: {
			name: "Window",
			prompt:
				"Relight the photo with soft daylight from a large window on one side, gentle shadows, a darker room behind. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#dfe8ff", light: 0.42 },
				behind: { color: "#dce4f5", light: 0.58 },
				lamps: [{ from: [-1, -0.35, 0.55], color: "#f6f8ff", light: 1.35 }],
			},
		},
		softbox: {
			name: "Studio",
			prompt:
				"Relight the photo with a large studio softbox from above, clean skin tones, a calm grey backdrop. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#ffffff", light: 0.5 },
				behind: { color: "#f4f2f0", light: 0.55 },
				lamps: [
					{ from: [0.45, -0.65, 0.9], color: "#fff8f0", light: 1.15 },
					{ from: [-0.8, 0, 0.8], color: "#f2f6ff", light: 0.2 },
				],
			},
		},
		goldenHour: {
			name: "Golden hour",
			prompt:
				"Relight the photo with warm low sun from the side and behind, glowing edges of the hair, golden haze. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#fff0e0", light: 0.72 },
				behind: { color: "#ffe0b8", light: 0.85 },
				lamps: [{ from: [1, -0.35, 0.35], color: "#ffb765", light: 1 }],
				rims: [{ from: [1, -0.5, 0], color: "#ffc070", light: 1 }],
				haze: { at: [0.95, 0.1], color: "#ffb25a", light: 0.45 },
			},
		},
		sunset: {
			name: "Sunset",
			prompt:
				"Relight the photo with the last red sun from one side, a pink and orange sky all around. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#f8e0da", light: 0.64 },
				behind: { color: "#ffd2b4", light: 0.75 },
				lamps: [{ from: [-1, -0.1, 0.35], color: "#ffc2a0", light: 1 }],
				rims: [{ from: [-1, -0.2, 0], color: "#ffb080", light: 0.7 }],
				haze: { at: [0.05, 0.3], color: "#ff9a66", light: 0.18 },
			},
		},
		blueHour: {
			name: "Blue hour",
			prompt:
				"Relight the photo with deep blue dusk outside, a little warm light from a street lamp on the face. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#9db8f0", light: 0.62 },
				behind: { color: "#7fa0ea", light: 0.5 },
				lamps: [{ from: [0.7, -0.4, 0.8], color: "#ffd9b0", light: 0.5 }],
				rims: [{ from: [-1, -0.4, 0], color: "#86b0ff", light: 0.45 }],
			},
		},
		moonlight: {
			name: "Moonlight",
			prompt:
				"Relight the photo with cold pale moonlight from above in a dark night. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#7f9be0", light: 0.26 },
				behind: { color: "#6d8be0", light: 0.2 },
				lamps: [{ from: [-0.8, -0.5, 0.7], color: "#b5ccff", light: 0.9 }],
				rims: [{ from: [-0.6, -1, 0], color: "#bcd2ff", light: 0.6 }],
			},
		},
		candle: {
			name: "Candle",
			prompt:
				"Relight the photo with one candle below the face in a dark room, warm flickering light. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#ffe0c0", light: 0.3 },
				behind: { color: "#ffdcbc", light: 0.26 },
				lamps: [{ from: [0.35, 0.75, 0.75], color: "#ffd4ac", light: 1.1 }],
				haze: { at: [0.62, 1], color: "#ffa050", light: 0.12 },
			},
		},
		neon: {
			name: "Neon",
			prompt:
				"Relight the photo with pink neon light from one side and blue neon light from the other, dark surroundings. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#c0b0e8", light: 0.34 },
				behind: { color: "#a498d4", light: 0.32 },
				lamps: [
					{ from: [-1, -0.1, 0.4], color: "#ff80c8", light: 1.4 },
					{ from: [1, -0.1, 0.4], color: "#68ccff", light: 1.4 },
				],
				rims: [
					{ from: [-1, -0.2, 0], color: "#ff70c8", light: 0.8 },
					{ from: [1, -0.2, 0], color: "#60d0ff", light: 0.8 },
				],
			},
		},
		city: {
			name: "City",
			prompt:
				"Relight the photo with orange and blue signs of a city at night on both sides of the face. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#a8b4dc", light: 0.34 },
				behind: { color: "#7088c4", light: 0.36 },
				lamps: [
					{ from: [1, -0.3, 0.4], color: "#ffa85c", light: 1.3 },
					{ from: [-1, 0, 0.4], color: "#4c94ff", light: 1.1 },
				],
				rims: [{ from: [-1, -0.4, 0], color: "#60b0ff", light: 0.7 }],
			},
		},
		stage: {
			name: "Stage",
			prompt:
				"Relight the photo with a concert stage: a warm spotlight from above, violet light and haze behind. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#b0a4e4", light: 0.24 },
				behind: { color: "#b4a6e0", light: 0.2 },
				lamps: [{ from: [0.15, -0.7, 0.9], color: "#fff2d8", light: 1.25 }],
				rims: [
					{ from: [-1, -1, 0], color: "#a070ff", light: 1 },
					{ from: [1, -1, 0], color: "#ff70c0", light: 0.8 },
				],
				haze: { at: [0.5, -0.1], color: "#b090ff", light: 0.12 },
			},
		},
		dramatic: {
			name: "Drama",
			prompt:
				"Relight the photo with one hard light from the side, half of the face in deep shadow, a black background. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#e8e4e0", light: 0.2 },
				behind: { color: "#e4e0dc", light: 0.3 },
				lamps: [{ from: [1, -0.4, 0.3], color: "#fff4e6", light: 1.8 }],
			},
		},
		cinema: {
			name: "Cinema",
			prompt:
				"Relight the photo with cinematic light: a warm key light on the face, teal shadows and background. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#a8c8d8", light: 0.42 },
				behind: { color: "#a0c8d0", light: 0.46 },
				lamps: [{ from: [0.9, -0.5, 0.6], color: "#ffc890", light: 1 }],
				rims: [{ from: [-1, -0.3, 0], color: "#80d0e0", light: 0.45 }],
			},
		},
	},
} as const satisfies PresetTable<LightPlan>;
