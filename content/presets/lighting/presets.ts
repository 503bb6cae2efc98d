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
				behind: { color: "#d5dff5", light: 0.4 },
				lamps: [{ from: [-1, -0.35, 0.55], color: "#f6f8ff", light: 1.35 }],
			},
		},
		softbox: {
			name: "Studio",
			prompt:
				"Relight the photo with a large studio softbox from above, clean skin tones, a calm grey backdrop. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#ffffff", light: 0.5 },
				behind: { color: "#f4f2f0", light: 0.45 },
				lamps: [
					{ from: [0.45, -0.65, 0.9], color: "#fff8f0", light: 0.95 },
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
				rims: [{ from: [1, -0.5, 0], color: "#ffc070", light: 1.5 }],
				haze: { at: [0.95, 0.1], color: "#ffb25a", light: 0.45 },
			},
		},
		sunset: {
			name: "Sunset",
			prompt:
				"Relight the photo with the last red sun from one side, a pink and orange sky all around. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#f2d2d0", light: 0.6 },
				behind: { color: "#ffc4a0", light: 0.7 },
				lamps: [{ from: [-1, -0.1, 0.35], color: "#ffa272", light: 1.05 }],
				rims: [{ from: [-1, -0.2, 0], color: "#ff9a5c", light: 1.2 }],
				haze: { at: [0.05, 0.3], color: "#ff8a50", light: 0.22 },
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
				rims: [{ from: [-1, -0.4, 0], color: "#86b0ff", light: 0.7 }],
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
				rims: [{ from: [-0.6, -1, 0], color: "#bcd2ff", light: 0.9 }],
			},
		},
		candle: {
			name: "Candle",
			prompt:
				"Relight the photo with one candle below the face in a dark room, warm flickering light. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#ffb070", light: 0.16 },
				behind: { color: "#ff9a58", light: 0.1 },
				lamps: [{ from: [0.35, 0.75, 0.75], color: "#ffa552", light: 1.25 }],
				haze: { at: [0.62, 1], color: "#ff8a30", light: 0.22 },
			},
		},
		campfire: {
			name: "Campfire",
			prompt:
				"Relight the photo with an orange campfire from one side at night, cool sky light from the other. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#8a7fb8", light: 0.2 },
				behind: { color: "#6f6aa8", light: 0.14 },
				lamps: [
					{ from: [-0.8, 0.5, 0.5], color: "#ff7a2a", light: 1.6 },
					{ from: [0.8, -0.6, 0.2], color: "#5b78d8", light: 0.35 },
				],
				rims: [{ from: [1, -0.5, 0], color: "#6f90ff", light: 0.5 }],
				haze: { at: [0, 0.9], color: "#ff6a20", light: 0.35 },
			},
		},
		neon: {
			name: "Neon",
			prompt:
				"Relight the photo with pink neon light from one side and blue neon light from the other, dark surroundings. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#9a80d8", light: 0.2 },
				behind: { color: "#7a60c8", light: 0.3 },
				lamps: [
					{ from: [-1, -0.1, 0.4], color: "#ff2fa8", light: 1.7 },
					{ from: [1, -0.1, 0.4], color: "#22b4ff", light: 1.7 },
				],
				rims: [
					{ from: [-1, -0.2, 0], color: "#ff4fc0", light: 1 },
					{ from: [1, -0.2, 0], color: "#40c8ff", light: 1 },
				],
			},
		},
		city: {
			name: "City",
			prompt:
				"Relight the photo with orange and blue signs of a city at night on both sides of the face. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#8090c8", light: 0.2 },
				behind: { color: "#5f78b8", light: 0.28 },
				lamps: [
					{ from: [1, -0.3, 0.4], color: "#ff8a1f", light: 1.5 },
					{ from: [-1, 0, 0.4], color: "#1f7bff", light: 1.3 },
				],
				rims: [{ from: [-1, -0.4, 0], color: "#40a0ff", light: 0.9 }],
			},
		},
		rim: {
			name: "Rim light",
			prompt:
				"Relight the photo with two bright lights from behind that draw white edges around the subject, a dark background. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#e8eeff", light: 0.42 },
				behind: { color: "#c8d4f0", light: 0.16 },
				lamps: [{ from: [0, -0.5, 1], color: "#ffffff", light: 0.25 }],
				rims: [
					{ from: [-1, -0.5, 0], color: "#ffffff", light: 1.4 },
					{ from: [1, -0.5, 0], color: "#ffffff", light: 1.4 },
				],
			},
		},
		stage: {
			name: "Stage",
			prompt:
				"Relight the photo with a concert stage: a warm spotlight from above, violet light and haze behind. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#a090e0", light: 0.16 },
				behind: { color: "#7a5ae0", light: 0.14 },
				lamps: [{ from: [0.15, -0.7, 0.9], color: "#fff2d8", light: 1.35 }],
				rims: [
					{ from: [-1, -1, 0], color: "#a070ff", light: 1.6 },
					{ from: [1, -1, 0], color: "#ff70c0", light: 1.2 },
				],
				haze: { at: [0.5, -0.1], color: "#b090ff", light: 0.4 },
			},
		},
		dramatic: {
			name: "Drama",
			prompt:
				"Relight the photo with one hard light from the side, half of the face in deep shadow, a black background. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#e8e4e0", light: 0.12 },
				behind: { color: "#d8d4d0", light: 0.12 },
				lamps: [{ from: [1, -0.4, 0.3], color: "#fff4e6", light: 2 }],
			},
		},
		blinds: {
			name: "Blinds",
			prompt:
				"Relight the photo with evening sun through window blinds, stripes of light and shadow over the face. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#ecdcd2", light: 0.52 },
				behind: { color: "#e8c8a8", light: 0.42 },
				lamps: [{ from: [-0.5, -0.4, 0.9], color: "#ffd6a4", light: 0.95 }],
				shadow: "blinds",
			},
		},
		cinema: {
			name: "Cinema",
			prompt:
				"Relight the photo with cinematic light: a warm key light on the face, teal shadows and background. Keep everybody and everything else as they are.",
			retouch: {
				own: { color: "#a8c8d8", light: 0.42 },
				behind: { color: "#78b0c0", light: 0.42 },
				lamps: [{ from: [0.9, -0.5, 0.6], color: "#ffc890", light: 1 }],
				rims: [{ from: [-1, -0.3, 0], color: "#60d0e8", light: 0.8 }],
			},
		},
	},
} as const satisfies PresetTable<LightPlan>;
