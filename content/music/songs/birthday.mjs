export const birthday = [
	{
		id: "make_a_wish",
		name: "Make a Wish",
		...{ bpm: 116, key: "D", scale: "major", swing: 0.1, end: "D" },
		parts: {
			ukulele: {
				...{ sound: [8, 24], as: "strum", center: 69, plays: "D.DUDUDU" },
				...{ level: -23, low: 180, pan: -0.3 },
			},
			piano: {
				...{ sound: [0, 0], as: "chords", center: 66, level: -24, pan: 0.25 },
				...{ plays: "..x...x.", gate: 0.6, low: 180, room: 0.12 },
			},
			flute: {
				...{ sound: [0, 73], as: "line", center: 74, level: -22, room: 0.25 },
				variants: {
					hook: "5, . 1 2 3 - 5 - | 5 - 4 3 2 - - . | 3 . 3 4 3 - 1 - | 1 - 1 2 4 - - . | 5, . 1 2 3 - 5 - | 5 - 6 7 5 - - . | 6 - 5 4 1' - 6 - | 5 - 4 2 1 - - .",
				},
			},
			bells: {
				...{ sound: [0, 9], as: "line", center: 86, level: -26, room: 0.35 },
				variants: {
					hook: "5, . 1 2 3 - 5 - | 5 - 4 3 2 - - . | 3 . 3 4 3 - 1 - | 1 - 1 2 4 - - . | 5, . 1 2 3 - 5 - | 5 - 6 7 5 - - . | 6 - 5 4 1' - 6 - | 5 - 4 2 1 - - .",
					answer:
						"6 - - 4 1' - - . | 5 - - 3 1 - - . | 4 - - 2 6 - - . | 5 - 6 7 5 - - . | 6 - - 4 1' - - . | 1' - 7 6 3 - - . | 2 - 4 - 6 - 4 - | 5 - - - . . . .",
				},
			},
			trumpets: {
				...{ sound: [0, 61], as: "chords", center: 70, level: -25, gate: 0.6 },
				...{ plays: "........|....x.x.", room: 0.2, low: 200 },
			},
			bass: {
				...{ sound: [0, 32], as: "bass", center: 40, level: -21, room: 0.04 },
				...{ low: 35, plays: "r-.5r-.a" },
			},
			drums: {
				...{ kit: 8, level: -21, room: 0.12, last: ["kick", "crash"] },
				variants: {
					claps: { clap: "....X.......X.X.", tambourine: "..o...o...o...o." },
					light: { kick: "x.......x.......", shaker: "x.o.x.o.x.o.x.o." },
					full: {
						kick: "X.......X.x.....",
						snare: "....x.......x...",
						clap: "....X.......X.X.",
						tambourine: "x.o.x.o.x.o.x.o.",
						crash:
							"X...............|................|................|................",
					},
				},
			},
		},
		form: [
			{ chords: "D G D A", play: "ukulele drums:claps" },
			{
				chords: "D A Bm G D A G A,D",
				play: "ukulele bass drums:light flute:hook",
			},
			{
				chords: "G D Em7 A G Bm Em7 A",
				play: "ukulele piano bass drums:claps bells:answer",
			},
			{
				chords: "D A Bm G D A G A,D",
				play: "ukulele piano bass drums:full trumpets flute:hook bells:hook",
			},
		],
	},
	{
		id: "confetti",
		name: "Confetti",
		...{ bpm: 120, key: "G", scale: "major", end: "Gmaj7" },
		parts: {
			guitar: {
				...{ sound: [8, 28], as: "chords", center: 71, level: -24, pan: 0.35 },
				...{ plays: "..x.xx.x..x.x.xx", gate: 0.5, low: 300, room: 0.08 },
			},
			keys: {
				...{ sound: [0, 4], as: "chords", center: 66, level: -24, pan: -0.25 },
				...{ plays: "x--x--x-", gate: 0.9, low: 160, room: 0.15, duck: 0.4 },
			},
			strings: {
				...{ sound: [0, 48], as: "line", center: 79, level: -22, room: 0.25 },
				...{ below: 12, gate: 0.95, echo: 0.15 },
				variants: {
					hook: "1 . 1 2 3 - - 5 | 5 - 3 - 2 - - . | 2 . 2 3 5 - - 7 | 6 - 5 - 3 - - . | 1 . 1 2 3 - - 5 | 7 - 6 - 5 - - . | 5 . 3 . 5 . 6 . | 5 - 3 2 1 - - .",
				},
			},
			brass: {
				...{ sound: [0, 61], as: "chords", center: 71, level: -24, gate: 0.5 },
				...{ plays: "X.......|......XX", low: 200, room: 0.18 },
			},
			bass: {
				...{ sound: [0, 33], as: "bass", center: 40, level: -19, room: 0.02 },
				...{ low: 35, gate: 0.7, plays: "r.8.r.8.r.8.r.8a" },
			},
			drums: {
				...{ kit: 8, level: -19.5, room: 0.08, last: ["kick", "crash"] },
				variants: {
					floor: { kick: "X...X...X...X...", hat: "..x...x...x...x." },
					full: {
						kick: "X...X...X...X...",
						clap: "....X.......X...",
						snare: "....x.......x..o",
						hat: "x.o.x.o.x.o.x.o.",
						open: "..x...x...x...x.",
						cowbell: "............o.o.",
					},
				},
			},
		},
		form: [
			{ chords: "Cmaj7 D G Em7", play: "guitar drums:floor" },
			{
				chords: "Cmaj7 D G Em7 Cmaj7 D G G",
				play: "guitar bass keys drums:full strings:hook",
			},
			{
				chords: "Am7 D Bm7 Em7 Am7 Bm7 Cmaj7 D",
				play: "guitar bass keys drums:floor brass",
			},
			{
				chords: "Cmaj7 D G Em7 Cmaj7 D G G",
				play: "guitar bass keys drums:full brass strings:hook",
			},
		],
	},
];
