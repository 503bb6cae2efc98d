export const travel = [
	{
		id: "campfire",
		name: "Campfire",
		...{ bpm: 104, key: "G", scale: "major", end: "G", loose: 0.007 },
		parts: {
			guitar: {
				...{ sound: [0, 25], as: "strum", center: 64, level: -21, low: 100 },
				...{ plays: "D.DU.UDU", room: 0.12, pan: -0.25 },
			},
			mandolin: {
				...{ sound: [16, 25], as: "broken", center: 74, level: -25, pan: 0.35 },
				...{ plays: "31323132", gate: 1, room: 0.15 },
			},
			harmonica: {
				...{ sound: [0, 22], as: "line", center: 79, level: -22.5, room: 0.25 },
				variants: {
					hook: "3 - 2 1 2 - - - | 5, - - - . . . . | 6, - 1 2 3 - - 2 | 2 - - - . . . . | 3 - 2 1 2 - 3 - | 5 - - 3 2 - 7, - | 6, - 1 - 2 - 1 - | 1 - - - . . . .",
				},
			},
			bass: {
				...{ sound: [0, 32], as: "bass", center: 41, level: -21, low: 35 },
				...{ plays: "r.5.r.5.", gate: 1.6, room: 0.05 },
			},
			stomp: {
				...{ kit: 8, level: -21, room: 0.2, last: ["kick"] },
				variants: {
					stomp: { kick: "X...X...", tambourine: "..x...x." },
					claps: { kick: "X..xX...", clap: "..X...X.", tambourine: "xoxoxoxo" },
				},
			},
		},
		form: [
			{ chords: "G C G D", play: "guitar" },
			{
				chords: "G D Em C G D C G",
				play: "guitar bass stomp:stomp harmonica:hook",
			},
			{ chords: "C G D Em C G D D", play: "guitar bass stomp:claps mandolin" },
			{
				chords: "G D Em C G D C G",
				play: "guitar bass stomp:claps mandolin harmonica:hook",
			},
		],
	},
	{
		id: "island_time2",
		name: "Island Time",
		...{ bpm: 104, key: "A", scale: "major", end: "A", loose: 0.004 },
		parts: {
			marimba: {
				...{ sound: [0, 12], as: "broken", center: 73, level: -22, room: 0.25 },
				...{ plays: "3.1.23..1.23.1..", gate: 1, duck: 0.3 },
			},
			steel: {
				...{ sound: [0, 114], as: "line", center: 81, level: -22, room: 0.3 },
				...{ echo: 0.2, gate: 1.2 },
				variants: {
					hook: "3 . 3 . 5 . 3 . 2 . 1 . . . . . | 2 . 2 . 3 . 2 . 1 . 6, . . . . . | 3 . 3 . 5 . 6 . 5 . 3 . . . 2 . | 1 - - - . . . . . . . . . . . .",
				},
			},
			chords: {
				...{ as: "chords", center: 66, level: -25, room: 0.25, duck: 0.6 },
				...{ plays: "..x...x...x...x.", gate: 0.8, low: 200 },
				synth: {
					...{
						voices: 4,
						detune: 12,
						cutoff: 2400,
						sustain: 0.6,
						release: 0.1,
					},
				},
			},
			bass: {
				...{
					as: "bass",
					center: 40,
					level: -19.5,
					low: 32,
					duck: 0.5,
					room: 0,
				},
				...{ plays: "r..r..r.r..r..a.", gate: 0.8 },
				synth: {
					...{ wave: "triangle", cutoff: 900, sub: 0.5, release: 0.05 },
					sustain: 0.8,
				},
			},
			drums: {
				samples: {
					kick: "bd_haus",
					snap: ["perc_snap", 0.8],
					hat: ["hat_tap", 0.4],
					crash: ["drum_splash_soft", 0.4],
				},
				...{ level: -20, room: 0.1, last: ["kick", "crash"] },
				variants: {
					light: { snap: "....X.......X...", hat: "x.x.x.x.x.x.x.x." },
					full: {
						kick: "X...X...X...X...",
						snap: "....X.......X...",
						hat: "..x.o.x.o.x.o.xo",
					},
				},
			},
			congas: {
				...{ kit: 0, level: -26, pan: -0.3, room: 0.15 },
				plays: { congaHigh: "..x..x....x..x.x", congaLow: "x.......x......." },
			},
		},
		form: [
			{ chords: "D E", play: "marimba drums:light" },
			{
				chords: "A F#m D A A F#m D A",
				play: "marimba chords bass drums:full congas steel:hook",
			},
			{
				chords: "A E F#m D A E F#m D",
				play: "marimba chords bass drums:full congas",
			},
			{ chords: "D E F#m E", play: "marimba chords drums:light congas" },
			{
				chords: "A F#m D A A F#m D A",
				play: "marimba chords bass drums:full congas steel:hook",
			},
		],
	},
	{
		id: "spice_road",
		name: "Spice Road",
		...{ bpm: 96, key: "D", scale: "harmonic", end: "Dm", loose: 0.006 },
		...{ roomSec: 2.2 },
		parts: {
			lute: {
				...{ sound: [0, 104], as: "line", center: 62, level: -22, room: 0.25 },
				variants: {
					hook: "1 - 2 3 4 - 3 2 | 1 - 7, 1 2 - - - | 5 - 4 3 4 - 3 2 | 3 - 2 1 7, - - - | 1 - 2 3 4 - 5 - | 6 - 5 4 5 - - - | 4 - 3 2 3 - 2 7, | 1 - - - - - . .",
				},
			},
			flute: {
				...{ sound: [0, 77], as: "line", center: 74, level: -22, room: 0.45 },
				variants: {
					slow: "5 - - - 6 - 5 - | 4 - - - 3 - - - | 2 - - 3 4 - 3 - | 2 - - - - - . .",
				},
			},
			drone: {
				...{ sound: [0, 49], as: "chords", center: 57, level: -27, room: 0.4 },
				...{ plays: "x-------", gate: 1.05, high: 3500 },
			},
			bass: {
				...{ sound: [0, 35], as: "bass", center: 38, level: -21, low: 35 },
				...{ plays: "r..r..5.", gate: 1.2, room: 0.05 },
			},
			tabla: {
				samples: {
					ge: ["tabla_ghe3", 1],
					na: ["tabla_na", 0.7],
					tun: ["tabla_tun1", 0.8],
					te: ["tabla_te1", 0.6],
				},
				...{ level: -21, room: 0.18, last: ["ge"] },
				variants: {
					slow: { ge: "X.......x.......", na: "....x.......x.x." },
					full: {
						ge: "X..x......x..x..",
						na: "..x.x.x...x.x.x.",
						te: ".x.....x.x.....x",
						tun: "........X.......",
					},
				},
			},
			bells: {
				...{ kit: 0, level: -31, room: 0.3, pan: 0.3 },
				plays: { tambourine: "..x...x...x...x." },
			},
		},
		form: [
			{ chords: "Dm Dm", play: "drone tabla:slow" },
			{
				chords: "Dm Dm Gm A Dm Bb Gm,A Dm",
				play: "drone bass tabla:full lute:hook",
			},
			{ chords: "Bb Gm Gm A", play: "drone bass tabla:slow flute:slow" },
			{
				chords: "Dm Dm Gm A Dm Bb Gm,A Dm",
				play: "drone bass tabla:full bells lute:hook",
			},
		],
	},
	{
		id: "harbour_lights",
		name: "Harbor Lights",
		...{ bpm: 96, beats: 3, key: "A", scale: "minor", end: "Am", loose: 0.008 },
		swing: 0.1,
		parts: {
			accordion: {
				...{ sound: [8, 21], as: "line", center: 81, level: -21.5, room: 0.25 },
				variants: {
					hook: "5 - - 4 3 - | 3 - - 2 1 - | #7, - 1 - 2 - | 3 - - - - . | 4 - - 3 2 - | 2 - - 1 #7, - | 1 - 2 - 1 - | #7, - - - - . | 5 - - 4 3 - | 3 - - 2 1 - | 4 - 3 - 4 - | 6 - - - 5 - | 4 - - 3 2 - | 3 - - 2 1 - | 2 - 1 - #7, - | 1 - - - - .",
				},
			},
			guitar: {
				...{ sound: [0, 24], as: "chords", center: 64, level: -22, room: 0.15 },
				...{ plays: ".xx", gate: 0.7, pan: -0.25 },
			},
			bass: {
				...{ sound: [0, 32], as: "bass", center: 41, level: -21, low: 35 },
				...{ plays: "r--|5--", room: 0.06 },
			},
			strings: {
				...{ sound: [0, 48], as: "chords", center: 67, level: -27, room: 0.35 },
				...{ plays: "x--", gate: 1.05, high: 5000 },
			},
			brushes: {
				...{ kit: 40, level: -28, room: 0.15, last: ["triangle"] },
				plays: { kick: "x.....", snare: "..o.o.", triangle: "......|x....." },
			},
		},
		form: [
			{ chords: "Am Dm E7 Am", play: "guitar bass" },
			{
				chords: "Am Am E7 Am Dm E7 Am E7 Am Am Dm Dm Dm Am E7 Am",
				play: "guitar bass brushes accordion:hook",
			},
			{ chords: "C G Dm Am F C E7 E7", play: "guitar bass brushes strings" },
			{
				chords: "Am Am E7 Am Dm E7 Am E7 Am Am Dm Dm Dm Am E7 Am",
				play: "guitar bass brushes accordion:hook strings",
			},
		],
	},
];
