export const calm = [
	{
		id: "first_snow",
		name: "First Snow",
		...{ bpm: 76, key: "D", scale: "major", end: "Dadd9", loose: 0.012 },
		...{ roomSec: 2.6, tailSec: 4 },
		parts: {
			piano: {
				...{ sound: [8, 0], as: "broken", center: 62, level: -22, gate: 3 },
				...{ plays: "13243424", room: 0.3, low: 60 },
			},
			melody: {
				...{ sound: [8, 0], as: "line", center: 74, level: -20, room: 0.35 },
				gate: 1.3,
				variants: {
					hook: "3 - - - 2 - 1 - | 5, - - - - - . . | 6, - - - 1 - 2 - | 3 - - - - - 2 - | 3 - - - 5 - 3 - | 2 - - - 1 - - - | 6, - - - 7, - 1 - | 2 - - - - - - -",
					high: "5 - - - 3 - 5 - | 6 - - - 5 - - - | 4 - - - 3 - 1 - | 2 - - - - - . . | 5 - - - 3 - 5 - | 1' - - - 7 - 5 - | 6 - - - 5 - 4 - | 3 - - - - - - -",
				},
			},
			strings: {
				...{ sound: [0, 49], as: "chords", center: 66, level: -27, room: 0.4 },
				...{ plays: "x-------", gate: 1.05, high: 5000 },
			},
			cello: {
				...{ sound: [0, 42], as: "bass", center: 45, level: -27, room: 0.35 },
				...{ plays: "r-------", gate: 1.02, low: 50 },
			},
		},
		form: [
			{ chords: "D Bm G Asus4,A", play: "piano" },
			{ chords: "D Bm G D D G Em7 A", play: "piano melody:hook" },
			{ chords: "D G Em7 A D Bm G D", play: "piano strings cello melody:high" },
		],
	},
	{
		id: "slow_river",
		name: "Slow River",
		...{ bpm: 88, beats: 3, key: "G", scale: "major", end: "G", loose: 0.01 },
		...{ roomSec: 2.2, tailSec: 3.6 },
		parts: {
			guitar: {
				...{ sound: [0, 24], as: "broken", center: 64, level: -20, gate: 3 },
				...{ plays: "132423", room: 0.25, low: 80 },
			},
			flute: {
				...{ sound: [0, 73], as: "line", center: 79, level: -23, room: 0.4 },
				variants: {
					hook: "3 - - | 5 - 3 | 2 - - | 1 - - | 6, - 1 | 3 - 2 | 2 - - | - - . | 3 - - | 5 - 6 | 5 - - | 3 - - | 4 - 3 | 2 - 7, | 1 - - | - - .",
				},
			},
			strings: {
				...{ sound: [0, 49], as: "chords", center: 64, level: -27, room: 0.4 },
				...{ plays: "x--", gate: 1.08, high: 4500 },
			},
			bass: {
				...{ sound: [0, 32], as: "bass", center: 41, level: -24, low: 40 },
				...{ plays: "r--", room: 0.1 },
			},
		},
		form: [
			{ chords: "G D/F# Em C", play: "guitar" },
			{
				chords: "G Em D/F# Em C Am7 D D G Em D Em C D G G",
				play: "guitar flute:hook bass",
			},
			{
				chords: "C D Bm Em C D G G",
				play: "guitar bass strings",
			},
			{
				chords: "G Em D/F# Em C Am7 D D G Em D Em C D G G",
				play: "guitar flute:hook bass strings",
			},
		],
	},
	{
		id: "still_water",
		name: "Still Water",
		...{ bpm: 66, key: "Eb", scale: "major", end: "Ebmaj9", loose: 0.015 },
		...{ roomSec: 3.6, tailSec: 5 },
		parts: {
			pad: {
				...{
					as: "chords",
					center: 63,
					level: -22,
					room: 0.5,
					plays: "x-------",
				},
				synth: {
					...{ voices: 5, detune: 14, cutoff: 900, attack: 1.4, release: 1.1 },
					...{ sweep: 0.6, sweepDecay: 2, sustain: 0.9, decay: 1, width: 0.9 },
				},
			},
			bells: {
				...{ sound: [0, 4], as: "line", center: 75, level: -23, room: 0.5 },
				...{ echo: 0.45, gate: 1.6 },
				variants: {
					few: "5 - - - . . 3 - | . . . . . . . . | 2 - - - . . 5 - | . . . . 6 - - -",
					more: "5 - 3 - 7, - - - | . . 1 - 2 - - - | 3 - 2 - 5 - - - | . . 6 - 5 - - -",
				},
			},
			low: {
				...{ as: "bass", center: 39, level: -26, plays: "r-------", room: 0.1 },
				synth: { wave: "sine", attack: 0.5, release: 0.8, cutoff: 2000 },
				low: 30,
			},
			choir: {
				...{ sound: [0, 52], as: "chords", center: 68, level: -30, room: 0.6 },
				...{ plays: "x-------", gate: 1.05, high: 3500 },
			},
		},
		form: [
			{ chords: "Ebmaj9 Cm9", play: "pad" },
			{ chords: "Ebmaj9 Cm9 Abmaj9 Bb6", play: "pad bells:few low" },
			{ chords: "Ebmaj9 Cm9 Abmaj9 Bb6", play: "pad bells:more low choir" },
			{ chords: "Abmaj9 Gm7 Cm9 Bb6", play: "pad bells:few low choir" },
			{ chords: "Ebmaj9 Cm9 Abmaj9 Bb6", play: "pad bells:more low" },
		],
	},
	{
		id: "night_light",
		name: "Night Light",
		...{ bpm: 92, beats: 3, key: "C", scale: "major", end: "C", loose: 0.008 },
		...{ roomSec: 2.4, tailSec: 3.6 },
		parts: {
			box: {
				...{ sound: [0, 10], as: "line", center: 84, level: -21, room: 0.35 },
				gate: 2,
				variants: {
					hook: "5 - 3 | 3 - 2 | 1 - 2 | 3 - - | 5 - 3 | 6 - 5 | 4 - 3 | 2 - - | 5 - 3 | 3 - 2 | 1 - 6, | 1 - - | 4 - 3 | 2 - 7, | 1 - - | - - .",
				},
			},
			harp: {
				...{ sound: [0, 46], as: "broken", center: 64, level: -23, gate: 3 },
				...{ plays: "123432", room: 0.3, low: 70 },
			},
			celesta: {
				...{ sound: [0, 8], as: "broken", center: 84, level: -30, gate: 2 },
				...{ plays: "..4..3", room: 0.4, pan: 0.4 },
			},
			strings: {
				...{ sound: [0, 49], as: "chords", center: 62, level: -28, room: 0.4 },
				...{ plays: "x--", gate: 1.08, high: 4000 },
			},
		},
		form: [
			{ chords: "C Am F G", play: "harp" },
			{
				chords: "C G Am Em C F Dm G C G F C Dm G C C",
				play: "harp box:hook",
			},
			{
				chords: "C G Am Em C F Dm G C G F C Dm G C C",
				play: "harp box:hook celesta strings",
			},
		],
	},
];
