export const winter = [
	{
		id: "snowball_fight",
		name: "Snowballs",
		...{ bpm: 138, key: "Bb", scale: "major", swing: 0.2, end: "Bb" },
		parts: {
			plucked: {
				...{ sound: [0, 45], as: "chords", center: 65, level: -23, pan: -0.25 },
				...{ plays: "..x...x.", gate: 0.6, room: 0.22 },
			},
			celesta: {
				...{ sound: [0, 8], as: "line", center: 82, level: -21.5, room: 0.3 },
				variants: {
					hook: "5 . 3 5 6 . 5 . | 3 . 1 3 6 - - . | 6 . 4 6 1' . 6 . | 5 - 4 - 2 - - . | 5 . 3 5 6 . 5 . | 1' . 7 6 3 - - . | 4 . 2 4 5 . 7, . | 1 - - . . . . .",
				},
			},
			clarinet: {
				...{ sound: [0, 71], as: "line", center: 70, level: -22.5, room: 0.22 },
				variants: {
					hook: "5 . 3 5 6 . 5 . | 3 . 1 3 6 - - . | 6 . 4 6 1' . 6 . | 5 - 4 - 2 - - . | 5 . 3 5 6 . 5 . | 1' . 7 6 3 - - . | 4 . 2 4 5 . 7, . | 1 - - . . . . .",
					chase:
						"6 5 4 . 1' . 6 . | 5 4 3 . 1 - - . | 6 5 4 . 1' . 6 . | 5 - 3 - 1 - - . | 3 2 1 . 6 . 3 . | 4 3 2 . 6 - - . | 2 . 3 . 4 . 6 . | 5 - - - . . . .",
				},
			},
			brass: {
				...{ sound: [0, 61], as: "chords", center: 65, level: -25, gate: 0.5 },
				...{ plays: "........|....x.X.", room: 0.2, low: 180 },
			},
			bass: {
				...{ sound: [0, 32], as: "bass", center: 41, level: -21, low: 35 },
				...{ plays: "r.5.r.5.", gate: 0.75, room: 0.06 },
			},
			drums: {
				...{ kit: 40, level: -23, room: 0.15, last: ["kick", "bells"] },
				variants: {
					sleigh: { bells: "X.x.X.x." },
					full: {
						bells: "XoxoXoxo",
						kick: "X...X...",
						snare: "..X...X.",
						wood: "......xx",
					},
				},
			},
		},
		form: [
			{ chords: "Bb Gm Cm7 F7", play: "drums:sleigh plucked" },
			{
				chords: "Bb Gm Cm7 F7 Bb Gm Cm7,F7 Bb",
				play: "drums:sleigh plucked bass celesta:hook",
			},
			{
				chords: "Eb Bb Eb Bb Gm Cm7 Cm7 F7",
				play: "drums:full plucked bass clarinet:chase",
			},
			{
				chords: "Bb Gm Cm7 F7 Bb Gm Cm7,F7 Bb",
				play: "drums:full plucked bass brass celesta:hook clarinet:hook",
			},
			{
				chords: "Eb Bb Eb Bb Gm Cm7 Cm7 F7",
				play: "drums:sleigh plucked bass clarinet:chase",
			},
			{
				chords: "Bb Gm Cm7 F7 Bb Gm Cm7,F7 Bb",
				play: "drums:full plucked bass brass celesta:hook clarinet:hook",
			},
		],
	},
	{
		id: "snow_globe",
		name: "Snow Globe",
		...{ bpm: 126, beats: 3, key: "E", scale: "minor", end: "Em" },
		...{ loose: 0.008, roomSec: 3, tailSec: 4 },
		parts: {
			harp: {
				...{ sound: [0, 46], as: "broken", center: 64, level: -23, gate: 3 },
				...{ plays: "123432", room: 0.3, low: 70 },
			},
			celesta: {
				...{ sound: [0, 8], as: "line", center: 76, level: -20.5, room: 0.4 },
				gate: 1.8,
				variants: {
					hook: "1 - 5 | 4 - 3 | 3 - 1 | 6, - - | 7, - 3 | 5 - 3 | 2 - - | - - . | 1 - 4 | 6 - 4 | 5 - 3 | 1 - - | 3 - 1 | 4 - 1 | 2 - #7, | 1 - -",
				},
			},
			flute: {
				...{ sound: [0, 73], as: "line", center: 76, level: -22.5, room: 0.42 },
				variants: {
					middle:
						"5 - - | 3 - 5 | 7 - - | 5 - - | 6 - - | 4 - 6 | 5 - - | - - . | 5 - - | 3 - 1 | 4 - - | 2 - - | 1 - 3 | 4 - 1 | 2 - - | - - .",
				},
			},
			choir: {
				...{ sound: [0, 52], as: "chords", center: 66, level: -29, room: 0.55 },
				...{ plays: "x--", gate: 1.06, high: 4000 },
			},
			strings: {
				...{ sound: [0, 49], as: "chords", center: 64, level: -26, room: 0.4 },
				...{ plays: "x--", gate: 1.08, high: 5000 },
			},
			bass: {
				...{ sound: [40, 49], as: "bass", center: 40, level: -25, low: 40 },
				...{ plays: "r--", gate: 1.03, room: 0.3 },
			},
			sleigh: {
				...{ kit: 48, level: -32, room: 0.4, last: ["triangle"] },
				plays: { bells: "x.o.o." },
			},
		},
		form: [
			{ chords: "Em Em C C", play: "harp" },
			{
				chords: "Em Em C C G G D D Am Am Em Em C Am B7 Em",
				play: "harp celesta:hook",
			},
			{
				chords: "C C G G Am Am Em Em C C D D Am Am B7 B7",
				play: "harp strings bass flute:middle",
			},
			{
				chords: "Em Em C C G G D D Am Am Em Em C Am B7 Em",
				play: "harp celesta:hook strings bass choir sleigh",
			},
		],
	},
];
