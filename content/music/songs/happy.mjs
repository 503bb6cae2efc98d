const clapKit = { kit: 8, level: -21, room: 0.12, last: ["kick", "crash"] };

export const happy = [
	{
		id: "sunny_side2",
		name: "Sunny Side",
		...{ bpm: 112, key: "C", scale: "major", swing: 0.12, end: "C" },
		parts: {
			ukulele: {
				...{ sound: [8, 24], as: "strum", center: 69, plays: "D.DU.UDU" },
				...{ level: -22, low: 180, pan: -0.25 },
			},
			whistle: {
				...{ sound: [0, 78], as: "line", center: 84, level: -22, room: 0.3 },
				variants: {
					hook: "3 - 3 4 5 - - . | 5 - 4 3 2 - - . | 1 - 1 2 3 - - 1 | 1 - 7, 1 6, - - . | 3 - 3 4 5 - - . | 5 - 6 5 2 - - . | 4 - 4 3 1 - 6, - | 7, - 1 - 2 - - .",
					answer:
						"1' - - 7 6 - - . | 5 - - 3 5 - - . | 6 - - 5 3 - 1 - | 2 - - - . . . . | 1' - - 7 6 - - . | 5 - - 3 1 - - . | 4 - 3 - 2 - 1 - | 2 - - - 5 - - .",
				},
			},
			bells: {
				...{ sound: [0, 9], as: "broken", center: 84, level: -29, room: 0.35 },
				...{ plays: ". . 3 . . . 2 .", pan: 0.35 },
			},
			bass: {
				...{ sound: [0, 32], as: "bass", center: 41, level: -21, room: 0.04 },
				...{ low: 35, plays: "r--.5-r-" },
			},
			drums: {
				...clapKit,
				variants: {
					light: { kick: "x.......x.......", shaker: "x.o.x.o.x.o.x.o." },
					full: {
						kick: "X.....x.x.......",
						clap: "....X.......X...",
						shaker: "x.oox.oox.oox.oo",
						tambourine: "....o.......o...",
					},
				},
			},
		},
		form: [
			{ chords: "C G Am F", play: "ukulele drums:light" },
			{
				chords: "C G Am F C G F G",
				play: "ukulele bass drums:full whistle:hook",
			},
			{
				chords: "F C Am G F C Dm7 G",
				play: "ukulele bass drums:light bells whistle:answer",
			},
			{
				chords: "C G Am F C G F G",
				play: "ukulele bass drums:full bells whistle:hook",
			},
		],
	},
	{
		id: "good_morning2",
		name: "Good Morning",
		...{ bpm: 118, key: "G", scale: "major", end: "G" },
		parts: {
			piano: {
				...{ sound: [0, 1], as: "chords", center: 67, level: -21, low: 150 },
				variants: {
					verse: "x..x..x.",
					chorus: "X.x.X.xxX.x.X.x.",
				},
				gate: 0.8,
			},
			guitar: {
				...{ sound: [0, 27], as: "broken", center: 72, level: -27, pan: 0.4 },
				...{ plays: "13241324", room: 0.25, echo: 0.3, low: 250 },
			},
			lead: {
				...{ sound: [0, 11], as: "line", center: 79, level: -23, room: 0.3 },
				variants: {
					hook: "5 - 5 6 5 - 3 - | 2 - - 3 5, - - . | 5 - 5 6 1' - 7 - | 6 - - - 5 - - . | 5 - 5 6 5 - 3 - | 2 - - 3 5 - - . | 6 - 5 - 3 - 2 - | 1 - - - - . . .",
				},
			},
			bass: {
				...{ sound: [0, 33], as: "bass", center: 41, level: -20, room: 0.03 },
				...{ low: 35, variants: { calm: "r---r--a", busy: "rr.rr.ra" } },
			},
			drums: {
				...clapKit,
				kit: 1,
				variants: {
					calm: {
						kick: "X.......x.x.....",
						hat: "x.x.x.x.x.x.x.x.",
						rim: "....x.......x...",
					},
					full: {
						kick: "X.....x.X.x.....",
						snare: "....X.......X..o",
						clap: "....x.......x...",
						hat: "x.o.x.o.x.o.x.o.",
						open: "..............o.",
					},
				},
			},
		},
		form: [
			{ chords: "G D", play: "piano:verse guitar" },
			{
				chords: "G D Em C G D C G",
				play: "piano:chorus guitar bass:busy drums:full lead:hook",
			},
			{
				chords: "G D Em C G D C D",
				play: "piano:verse guitar bass:calm drums:calm",
			},
			{
				chords: "G D Em C G D C G",
				play: "piano:chorus guitar bass:busy drums:full lead:hook",
			},
			{
				chords: "Em C G D Em C Am7 D",
				play: "piano:verse guitar bass:calm drums:calm",
			},
			{
				chords: "G D Em C G D C G",
				play: "piano:chorus guitar bass:busy drums:full lead:hook",
			},
		],
	},
	{
		id: "pocket_money",
		name: "Pocket Money",
		...{ bpm: 106, key: "D", scale: "dorian", swing: 0.14, swingUnit: 0.25 },
		end: "Dm7",
		parts: {
			guitar: {
				...{ sound: [8, 28], as: "chords", center: 69, level: -24, pan: 0.35 },
				...{ plays: "..x.x..x..x.xo.x", gate: 0.55, low: 300, room: 0.08 },
			},
			organ: {
				...{ sound: [0, 16], as: "chords", center: 65, level: -28, pan: -0.3 },
				...{ plays: "x-------x-----x-", low: 200, room: 0.2 },
			},
			brass: {
				...{ sound: [0, 61], as: "line", center: 74, level: -23, room: 0.18 },
				...{ below: 12, gate: 0.75 },
				variants: {
					stabs:
						". . . . 5 . 5 . | . . . . . . 4 5 | . . . . 5 . 5 . | 7 - 5 - 4 - 3 .",
					hook: "1 . 1 3 . 4 . 5 | - - . . 4 3 1 . | 1 . 1 3 . 4 . 6 | - - 5 - 4 - . .",
				},
			},
			bass: {
				...{ sound: [0, 36], as: "bass", center: 38, level: -19, room: 0.02 },
				...{ low: 35, gate: 0.7, plays: "r..r..8.r..r.5.a" },
			},
			drums: {
				...{ kit: 8, level: -19.5, room: 0.08, last: ["kick", "crash"] },
				variants: {
					hats: { hat: "x.xox.xox.xox.xo", kick: "X.........x....." },
					full: {
						kick: "X..x......x..x..",
						snare: "....X..o.o..X..o",
						hat: "x.xox.xox.xox.x.",
						open: "..............x.",
					},
				},
			},
			congas: {
				...{ kit: 0, level: -29, pan: -0.4, room: 0.15 },
				plays: { congaHigh: "..x...xx..x...x.", congaLow: "......o......ox." },
			},
		},
		form: [
			{ chords: "Dm7 G7 Dm7 G7", play: "guitar drums:hats bass" },
			{
				chords: "Dm7 G7 Dm7 G7 Dm7 G7 Dm7 G7",
				play: "guitar drums:full bass congas organ brass:stabs",
			},
			{
				chords: "Dm7 G7 Dm7 G7 Dm7 G7 Dm7 G7",
				play: "guitar drums:full bass congas organ brass:hook",
			},
			{
				chords: "Fmaj7 G7 Am7 G7",
				play: "organ bass drums:hats congas guitar",
			},
			{
				chords: "Dm7 G7 Dm7 G7 Dm7 G7 Dm7 G7",
				play: "guitar drums:full bass congas organ brass:hook",
			},
		],
	},
	{
		id: "bright_idea",
		name: "Bright Idea",
		...{ bpm: 124, key: "F", scale: "major", end: "F" },
		parts: {
			strings: {
				...{ sound: [0, 45], as: "broken", center: 70, level: -23, room: 0.28 },
				...{ plays: "1.3.2.3.", gate: 0.8, pan: -0.2 },
			},
			marimba: {
				...{ sound: [0, 12], as: "chords", center: 74, level: -25, pan: 0.3 },
				...{ plays: "..x...x.", gate: 0.6, room: 0.2 },
			},
			lead: {
				...{ sound: [0, 71], as: "line", center: 77, level: -23, room: 0.25 },
				variants: {
					hook: "1 - 3 - 5 - 3 . | 6 - 5 - - - . . | 4 - 6 - 1' - 6 . | 5 - - - . . . . | 1 - 3 - 5 - 3 . | 6 - 5 - 3 - . . | 4 - 3 - 2 - 7, . | 1 - - - . . . .",
				},
			},
			bells: {
				...{ sound: [0, 9], as: "line", center: 89, level: -28, room: 0.35 },
				variants: {
					hook: "1 - 3 - 5 - 3 . | 6 - 5 - - - . . | 4 - 6 - 1' - 6 . | 5 - - - . . . . | 1 - 3 - 5 - 3 . | 6 - 5 - 3 - . . | 4 - 3 - 2 - 7, . | 1 - - - . . . .",
				},
			},
			bass: {
				...{ sound: [0, 32], as: "bass", center: 41, level: -21, low: 35 },
				...{ plays: "r.5.r.5.", gate: 0.7, room: 0.06 },
			},
			drums: {
				...{ kit: 40, level: -25, room: 0.15, last: ["triangle"] },
				variants: {
					light: { shaker: "x.x.x.x.", claves: "x.....x." },
					full: {
						kick: "X...x...",
						snare: "..x...x.",
						shaker: "xoxoxoxo",
						triangle: "....x...",
					},
				},
			},
		},
		form: [
			{ chords: "F Dm Bb C", play: "strings drums:light" },
			{
				chords: "F Dm Bb C F Dm Gm7,C F",
				play: "strings marimba bass drums:light lead:hook",
			},
			{
				chords: "Bb F Gm7 C Bb F G7 C",
				play: "strings marimba bass drums:full",
			},
			{
				chords: "F Dm Bb C F Dm Gm7,C F",
				play: "strings marimba bass drums:full lead:hook bells:hook",
			},
		],
	},
];
