import type { PresetTable } from "../preset.ts";

export const presets: PresetTable = {
	Beards: {
		stubble: { name: "Stubble", prompt: "three-day stubble, even and short" },
		shortBeard: {
			name: "Short Beard",
			prompt: "a short, neatly trimmed full beard with clean cheek lines",
		},
		fullBeard: {
			name: "Full Beard",
			prompt: "a dense, well-groomed full beard of medium length",
		},
		longBeard: {
			name: "Long Beard",
			prompt: "a long, thick beard that reaches below the chin",
		},
		goatee: {
			name: "Goatee",
			prompt: "a goatee on the chin only, with shaved cheeks and upper lip",
		},
		circle: {
			name: "Circle Beard",
			prompt: "a moustache joined to a rounded goatee, with shaved cheeks",
		},
		vanDyke: {
			name: "Van Dyke",
			prompt:
				"a pointed chin beard with a separate moustache and shaved cheeks",
		},
		chinCurtain: {
			name: "Chin Curtain",
			prompt: "a beard along the jaw from ear to ear, without a moustache",
		},
		sideburns: {
			name: "Mutton Chops",
			prompt:
				"broad sideburns down to the corners of the mouth, with a shaved chin",
		},
		moustache: {
			name: "Mustache",
			prompt: "a natural, full moustache and no beard",
		},
		handlebar: {
			name: "Handlebar",
			prompt: "a handlebar moustache with ends twisted upwards, and no beard",
		},
		pencil: {
			name: "Pencil Mustache",
			prompt: "a thin pencil moustache above the upper lip, and no beard",
		},
		cleanShaven: {
			name: "Clean-Shaven",
			prompt: "none at all: smooth, freshly shaved skin",
		},
	},
};
