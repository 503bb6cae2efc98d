export const wedding = [
	{
		id: "our_waltz",
		name: "Our Waltz",
		...{ bpm: 100, beats: 3, key: "F", scale: "major", end: "F", loose: 0.01 },
		...{ roomSec: 2.6, tailSec: 4 },
		parts: {
			piano: {
				...{ sound: [8, 0], as: "broken", center: 60, level: -22, gate: 3 },
				...{ plays: "132423", room: 0.28, low: 60 },
			},
			melody: {
				...{ sound: [8, 0], as: "line", center: 77, level: -20.5, room: 0.35 },
				gate: 1.25,
				variants: {
					hook: "5 - - - 3 5 | 5 - 2 - - - | 3 - - - 1 3 | 4 - 1 - - - | 1 - 3 - 5 - | 6 - - - 4 2 | 2 - - - 3 2 | 5, - - - . . | 5 - - - 3 5 | 7 - 5 - - - | 1' - - - 7 6 | 6 - 4 - - - | 2 - 4 - 6 - | 5 - - 4 2 7, | 1 - - - - - | - - - . . .",
				},
			},
			cello: {
				...{ sound: [40, 49], as: "line", center: 53, level: -22, room: 0.35 },
				...{ gate: 1.04, low: 50 },
				variants: {
					middle:
						"1' - - - 6 - | 5 - 3 - - - | 4 - - - 6 4 | 3 - 1 - - - | 2 - - - 4 6 | 1' - - - 6 - | 6 - 4 - 1 - | 2 - - - - -",
				},
			},
			violins: {
				...{ sound: [20, 49], as: "line", center: 77, level: -22, room: 0.42 },
				...{ gate: 1.05, high: 7000 },
				variants: {
					hook: "5 - - - 3 5 | 5 - 2 - - - | 3 - - - 1 3 | 4 - 1 - - - | 1 - 3 - 5 - | 6 - - - 4 2 | 2 - - - 3 2 | 5, - - - . . | 5 - - - 3 5 | 7 - 5 - - - | 1' - - - 7 6 | 6 - 4 - - - | 2 - 4 - 6 - | 5 - - 4 2 7, | 1 - - - - - | - - - . . .",
				},
			},
			strings: {
				...{ sound: [0, 49], as: "chords", center: 64, level: -26, room: 0.4 },
				...{ plays: "x--", gate: 1.08, high: 5000 },
			},
			bass: {
				...{ sound: [0, 32], as: "bass", center: 41, level: -24, low: 40 },
				...{ plays: "r--", room: 0.1 },
			},
		},
		form: [
			{ chords: "F C/E Dm Bb", play: "piano" },
			{
				chords: "F C/E Dm Bb F/A Gm7 C C F C/E Dm Bb Gm7 C F F",
				play: "piano melody:hook",
			},
			{ chords: "Dm Am Bb F Gm7 Dm Bb C", play: "piano strings cello:middle" },
			{
				chords: "F C/E Dm Bb F/A Gm7 C C F C/E Dm Bb Gm7 C F F",
				play: "piano strings bass violins:hook",
			},
		],
	},
	{
		id: "rose_petals",
		name: "Rose Petals",
		...{ bpm: 78, key: "D", scale: "major", end: "D", loose: 0.01 },
		...{ roomSec: 3, tailSec: 4.5 },
		parts: {
			harp: {
				...{ sound: [0, 46], as: "broken", center: 62, level: -21.5, gate: 3 },
				...{ plays: "12345432", room: 0.3, low: 70 },
			},
			violin: {
				...{ sound: [20, 49], as: "line", center: 74, level: -21, room: 0.42 },
				...{ gate: 1.04, high: 7500 },
				variants: {
					first:
						"3 - - - 4 - 5 - | 6 - - - - - 4 - | 3 - - - 1 - 3 - | 2 - - - - - 5, - | 1 - - - 2 - 3 - | 4 - - - 6 - 1' - | 6 - - 5 4 - 2 - | 5 - - - - - . .",
					second:
						"5 - - - 3 - 5 - | 1' - - - 6 - - - | 6 - - 5 3 - - - | 2 - - - 5 - - - | 3 - 5 - 1' - - - | 1' - 7 - 6 - - - | 6 - 4 - 2 - 7, - | 1 - - - - - . .",
				},
			},
			violas: {
				...{ sound: [0, 49], as: "chords", center: 64, level: -25, room: 0.4 },
				...{ plays: "x-------", gate: 1.05, high: 5500 },
			},
			cello: {
				...{ sound: [40, 49], as: "bass", center: 43, level: -23, room: 0.35 },
				...{ plays: "r---5---", gate: 1.03, low: 45 },
			},
			horn: {
				...{ sound: [0, 60], as: "chords", center: 60, level: -28, room: 0.45 },
				...{ plays: "x-------", gate: 1.03, high: 4000 },
			},
			bells: {
				...{ sound: [0, 14], as: "broken", center: 74, level: -30, room: 0.5 },
				...{ plays: "1.......|3.......", gate: 6, pan: 0.3 },
			},
		},
		form: [
			{ chords: "D G/D D A", play: "harp" },
			{ chords: "D G/D Bm A D/F# G Em7 A", play: "harp cello violin:first" },
			{
				chords: "D G/D Bm A D/F# G Em7,A D",
				play: "harp cello violas horn bells violin:second",
			},
		],
	},
];
