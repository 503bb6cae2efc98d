const dust = {
	as: "loop",
	loop: { name: "vinyl_hiss", beats: 8 },
	...{ level: -40, room: 0, low: 200 },
};

export const cafe = [
	{
		id: "rainy_window2",
		name: "Rainy Window",
		...{ bpm: 78, key: "F", scale: "major", end: "Fmaj9", loose: 0.01 },
		...{ swing: 0.26, swingUnit: 0.25 },
		parts: {
			keys: {
				...{ sound: [8, 4], as: "chords", center: 63, level: -20, room: 0.2 },
				...{ high: 3800, low: 120, plays: "x-----x-..x-....|x-----x-........" },
			},
			melody: {
				...{ sound: [0, 11], as: "line", center: 77, level: -24, room: 0.35 },
				...{ echo: 0.3, high: 6000, gate: 1.3 },
				variants: {
					hook: "5 - - 3 - - 2 - | 1 - - - . . . . | 6, - - 1 - - 2 - | 3 - - - . . . . | 5 - - 3 - - 5 - | 6 - - - 5 - - - | 4 - - 3 - - 1 - | 2 - - - . . . .",
				},
			},
			bass: {
				...{ sound: [0, 33], as: "bass", center: 41, level: -20, low: 35 },
				...{ high: 900, room: 0.02, plays: "r-----..r-...5a.", push: 0.012 },
			},
			drums: {
				samples: {
					kick: ["bd_fat", 1, "lowpass=f=2500"],
					snare: ["drum_snare_soft", 0.8, "lowpass=f=5000"],
					hat: ["drum_cymbal_closed", 0.35, "lowpass=f=7500"],
					rim: ["elec_tick", 0.4, "lowpass=f=5000"],
				},
				...{ level: -20, room: 0.08, last: ["kick"], push: 0.008 },
				variants: {
					light: { kick: "X.........x.....", hat: "x...x...x...x..." },
					full: {
						kick: "X......x..x.....|X......x..x..x..",
						snare: "....X.......X...|....X.......X..o",
						hat: "x.o.x.o.x.o.x.oo",
					},
				},
			},
			dust,
		},
		form: [
			{ chords: "C9", play: "keys dust" },
			{
				chords: "Fmaj7 Dm7 Gm7 C9 Fmaj7 Dm7 Gm7 C9",
				play: "keys bass drums:full dust melody:hook",
			},
			{
				chords: "Bbmaj7 Am7 Gm7 Fmaj7 Bbmaj7 Am7 Gm7 C9",
				play: "keys bass drums:full dust",
			},
			{
				chords: "Fmaj7 Dm7 Gm7 C9 Fmaj7 Dm7 Gm7 C9",
				play: "keys bass drums:full dust melody:hook",
			},
		],
	},
	{
		id: "late_bus2",
		name: "Late Bus",
		...{ bpm: 84, key: "A", scale: "minor", end: "Am9", loose: 0.01 },
		...{ swing: 0.24, swingUnit: 0.25 },
		parts: {
			guitar: {
				...{ sound: [0, 26], as: "chords", center: 64, level: -21, room: 0.2 },
				...{ high: 4200, plays: "x---..x-..x---..", pan: -0.2 },
			},
			lead: {
				...{ sound: [0, 26], as: "line", center: 69, level: -22, room: 0.3 },
				...{ echo: 0.25, gate: 1.1, pan: 0.15 },
				variants: {
					hook: "5 - 7 - 1' - - 7 | 5 - - - . . . . | 4 - 5 - 7 - - 5 | 3 - - - . . . . | 5 - 7 - 1' - - 2' | 3' - - - 1' - . . | 7 - 5 - 4 - 2 - | 1 - - - . . . .",
				},
			},
			bass: {
				...{ sound: [0, 32], as: "bass", center: 41, level: -20, low: 35 },
				...{ high: 1100, plays: "r-----r-..5---a-", room: 0.03 },
			},
			drums: {
				samples: {
					kick: ["bd_boom", 0.9, "lowpass=f=2000"],
					snare: ["sn_dub", 0.55, "lowpass=f=5500"],
					hat: ["hat_tap", 0.3, "lowpass=f=8000"],
					rim: ["elec_wood", 0.25, "lowpass=f=6000"],
				},
				...{ level: -20.5, room: 0.08, last: ["kick"], push: 0.006 },
				variants: {
					light: { hat: "x.x.x.x.x.x.x.x.", rim: "....x.......x..." },
					full: {
						kick: "X.....x...X.....",
						snare: "....X.......X...",
						hat: "x.xox.x.x.xox.xo",
					},
				},
			},
			dust,
		},
		form: [
			{ chords: "E7", play: "guitar dust drums:light" },
			{
				chords: "Am7 Em7 Dm7 Am7 Fmaj7 Cmaj7 Dm7,E7 Am7",
				play: "guitar bass drums:full dust lead:hook",
			},
			{
				chords: "Am9 Fmaj7 Dm7 E7 Am9 Fmaj7 Dm7 E7",
				play: "guitar bass drums:full dust",
			},
			{
				chords: "Am7 Em7 Dm7 Am7 Fmaj7 Cmaj7 Dm7,E7 Am7",
				play: "guitar bass drums:full dust lead:hook",
			},
		],
	},
	{
		id: "corner_cafe",
		name: "Corner Café",
		...{ bpm: 132, key: "C", scale: "major", end: "C6", loose: 0.007 },
		parts: {
			guitar: {
				...{ sound: [0, 24], as: "chords", center: 64, level: -21, room: 0.15 },
				...{ plays: "x..x..x.|..x..x..", gate: 0.9, pan: -0.2 },
			},
			flute: {
				...{ sound: [0, 73], as: "line", center: 79, level: -23, room: 0.25 },
				variants: {
					hook: "5 - - 3 - - 5 - | - - 3 - 2 - 3 - | 6 - - 5 - - 3 - | - - - - . . . . | 4 - - 2 - - 4 - | - - 3 - 2 - 1 - | 7, - - 2 - - 5 - | - - - - . . . .",
					answer:
						"1' - - 7 - - 5 - | - - 3 - 5 - - - | 6 - - 5 - - 4 - | - - - - 3 - 2 - | 4 - - 2 - - 1 - | - - 2 - 4 - 6 - | 5 - - 4 - - 2 - | 1 - - - . . . .",
				},
			},
			bass: {
				...{ sound: [0, 32], as: "bass", center: 41, level: -20, low: 35 },
				...{ plays: "r--5r--5", gate: 0.9, room: 0.04 },
			},
			brushes: {
				...{ kit: 40, level: -25, room: 0.12, last: ["ride"] },
				plays: {
					kick: "x..xx..x",
					rim: "x..x..x.|..x..x..",
					shaker: "xoxoxoxo",
				},
			},
		},
		form: [
			{ chords: "Cmaj7 Cmaj7 Dm7 G7", play: "guitar brushes" },
			{
				chords: "Cmaj7 Cmaj7 Am7 Am7 Dm7 Dm7 G7 G7",
				play: "guitar bass brushes flute:hook",
			},
			{
				chords: "Cmaj7 Cmaj7 F6 F6 Dm7 Dm7 G7 C6",
				play: "guitar bass brushes flute:answer",
			},
			{ chords: "Fmaj7 Fm6 Em7 A7 Dm7 G7 Em7 G7", play: "guitar bass brushes" },
			{
				chords: "Cmaj7 Cmaj7 F6 F6 Dm7 Dm7 G7 C6",
				play: "guitar bass brushes flute:answer",
			},
		],
	},
	{
		id: "last_dance",
		name: "Last Dance",
		...{ bpm: 100, beats: 3, key: "Bb", scale: "major", end: "Bb6" },
		...{ loose: 0.01, swing: 0.2, roomSec: 2.2 },
		parts: {
			piano: {
				...{ sound: [8, 0], as: "chords", center: 63, level: -22, room: 0.2 },
				...{ plays: ".xx", gate: 0.7 },
			},
			sax: {
				...{ sound: [0, 66], as: "line", center: 70, level: -21, room: 0.35 },
				variants: {
					hook: "5 - - - 3 - | 2 - - - 1 - | 6, - - - - - | . . 1 - 2 - | 3 - - - 5 - | 4 - - - 2 - | 5 - - - - - | - - . . . . | 5 - - - 3 - | 6 - - - 5 - | 4 - - - - - | . . 2 - 4 - | 3 - - - 1 - | 2 - - - 7, - | 1 - - - - - | - - . . . .",
				},
			},
			bass: {
				...{ sound: [0, 32], as: "bass", center: 41, level: -21, low: 35 },
				...{ plays: "r--", room: 0.06 },
			},
			brushes: {
				...{ kit: 40, level: -27, room: 0.15, last: ["ride"] },
				plays: { ride: "x..x.x", pedal: "..x.x.", kick: "o....." },
			},
			strings: {
				...{ sound: [0, 49], as: "chords", center: 67, level: -29, room: 0.4 },
				...{ plays: "x--", gate: 1.06, high: 4500 },
			},
		},
		form: [
			{ chords: "Bbmaj7 Gm7 Cm7 F7", play: "piano bass brushes" },
			{
				chords:
					"Bbmaj7 Gm7 Ebmaj7 F7 Bbmaj7 Cm7 F7 F7 Bbmaj7 Gm7 Cm7 F7 Bbmaj7 F7 Bb6 Bb6",
				play: "piano bass brushes sax:hook",
			},
			{
				chords: "Ebmaj7 Ebm6 Bbmaj7 G7 Cm7 F7 Dm7 F7",
				play: "piano bass brushes strings",
			},
			{
				chords:
					"Bbmaj7 Gm7 Ebmaj7 F7 Bbmaj7 Cm7 F7 F7 Bbmaj7 Gm7 Cm7 F7 Bbmaj7 F7 Bb6 Bb6",
				play: "piano bass brushes sax:hook strings",
			},
		],
	},
];
