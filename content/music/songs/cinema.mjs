export const cinema = [
	{
		id: "long_road_home",
		name: "Road Home",
		...{ bpm: 80, key: "A", scale: "minor", end: "Am", loose: 0.01 },
		...{ roomSec: 2.8, tailSec: 4.5 },
		parts: {
			piano: {
				...{ sound: [8, 0], as: "broken", center: 60, level: -22, gate: 3 },
				...{ plays: "13243424", room: 0.3, low: 60 },
			},
			melody: {
				...{ sound: [8, 0], as: "line", center: 81, level: -21.5, room: 0.4 },
				gate: 1.3,
				variants: {
					hook: "5 - - - 4 - 3 - | 3 - - - 1 - - - | 5 - - - 4 - 3 - | 2 - - - - - . . | 1 - - - 2 - 3 - | 3 - - - 5 - - - | 4 - - - 3 - 1 - | 2 - - - - - . .",
				},
			},
			violin: {
				...{ sound: [20, 49], as: "line", center: 81, level: -22, room: 0.45 },
				...{ gate: 1.05, high: 7000 },
				variants: {
					hook: "5 - - - 4 - 3 - | 3 - - - 1 - - - | 5 - - - 4 - 3 - | 2 - - - - - . . | 1 - - - 2 - 3 - | 3 - - - 5 - - - | 4 - - - 3 - 2 - | 1 - - - - - . .",
				},
			},
			strings: {
				...{ sound: [0, 49], as: "chords", center: 64, level: -24, room: 0.45 },
				...{ plays: "x-------", gate: 1.06, high: 5000 },
			},
			cello: {
				...{ sound: [40, 49], as: "bass", center: 43, level: -24, room: 0.35 },
				...{ plays: "r-------", gate: 1.04, low: 45 },
			},
			drum: {
				...{ kit: 48, level: -25, room: 0.4, last: ["kick"] },
				plays: { kick: "X.......|X.....x." },
			},
		},
		form: [
			{ chords: "Am F C G", play: "piano" },
			{ chords: "Am F C G F C Dm7 E", play: "piano melody:hook strings" },
			{
				chords: "Am F C G F C Dm7,E Am",
				play: "piano violin:hook strings cello drum",
			},
		],
	},
	{
		id: "summit",
		name: "Summit",
		...{ bpm: 126, key: "D", scale: "minor", end: "Dm", loose: 0.004 },
		...{ roomSec: 2.8, tailSec: 4 },
		parts: {
			ostinato: {
				...{ sound: [40, 48], as: "broken", center: 57, level: -21, gate: 0.7 },
				...{ plays: "1131121311311213", room: 0.3, low: 70 },
			},
			violins: {
				...{ sound: [20, 48], as: "broken", center: 74, level: -24, gate: 0.7 },
				...{ plays: "3.32.23.3.32.232", room: 0.35, pan: -0.3 },
			},
			horns: {
				...{ sound: [0, 60], as: "line", center: 62, level: -20, room: 0.4 },
				gate: 1.02,
				variants: {
					theme:
						"1 - - - - - 5 - | 4 - - - 3 - - - | 5 - - - - - 7 - | 5 - - - - - - - | 1' - - - - - 7 - | 6 - - - 5 - 4 - | 3 - - - 2 - 3 - | 2 - - - - - - -",
				},
			},
			brass: {
				...{ sound: [0, 61], as: "chords", center: 60, level: -25, room: 0.35 },
				...{ plays: "X-------", high: 5000 },
			},
			choir: {
				...{ sound: [0, 52], as: "chords", center: 67, level: -26, room: 0.5 },
				...{ plays: "x-------", gate: 1.04, high: 5000 },
			},
			bass: {
				...{ sound: [50, 49], as: "bass", center: 38, level: -22, room: 0.25 },
				...{ plays: "r-------", gate: 1.02, low: 32 },
			},
			drums: {
				...{ kit: 48, level: -21, room: 0.45, last: ["kick", "crash"] },
				variants: {
					far: { kick: "X.......x......." },
					war: {
						kick: "X..x..x.X..x..x.",
						tomLow: "..x..x....x.x.xx",
						crash:
							"X...............|................|................|................",
					},
				},
			},
		},
		form: [
			{ chords: "Dm Dm Bb C", play: "ostinato drums:far" },
			{ chords: "Dm Dm Bb C", play: "ostinato violins bass drums:far" },
			{
				chords: "Dm Bb F C Dm Bb F A",
				play: "ostinato violins bass horns:theme drums:war",
			},
			{ chords: "Gm Dm Bb A", play: "choir ostinato bass drums:far" },
			{
				chords: "Dm Bb F C Dm Bb F A",
				play: "ostinato violins bass horns:theme brass choir drums:war",
			},
		],
	},
	{
		id: "undercover",
		name: "Undercover",
		...{ bpm: 104, key: "E", scale: "minor", end: "Em6", loose: 0.005 },
		...{ swing: 0.16, swingUnit: 0.25, roomSec: 2 },
		parts: {
			bass: {
				...{ sound: [0, 32], as: "bass", center: 40, level: -19.5, low: 35 },
				...{ plays: "r..r..5.8..5.3.a", gate: 0.9, room: 0.06 },
			},
			vibes: {
				...{ sound: [0, 11], as: "chords", center: 71, level: -24, room: 0.35 },
				...{ plays: "x-----..|....x---", echo: 0.25 },
			},
			muted: {
				...{ sound: [0, 59], as: "line", center: 76, level: -22, room: 0.3 },
				variants: {
					hook: "1 - - 3 - 2 1 - | 7, - - - . . . . | 1 - - 3 - 4 5 - | 4 - - - - - . . | 5 - - 7 - 6 5 - | 4 - 3 - 1 - . . | 2 - 1 - #7, - 2 - | 1 - - - . . . .",
				},
			},
			pluck: {
				...{ sound: [0, 45], as: "broken", center: 69, level: -26, room: 0.3 },
				...{ plays: "1.2.3.2.", gate: 0.6, pan: 0.35 },
			},
			drums: {
				...{ kit: 40, level: -24, room: 0.15, last: ["ride"] },
				variants: {
					snaps: { hat: "....x.......x...", rim: "............x..." },
					full: {
						kick: "X.........x.....",
						rim: "....x.......x..o",
						ride: "x...x.x.x...x.x.",
						bongoHigh: "......x.......x.",
					},
				},
			},
		},
		form: [
			{ chords: "Em Em Em Em", play: "bass drums:snaps" },
			{ chords: "Em Em Am Am", play: "bass drums:full pluck vibes" },
			{
				chords: "Em G Am D C Am B7 Em",
				play: "bass drums:full vibes muted:hook",
			},
			{ chords: "Am Em Am B7", play: "bass drums:snaps pluck vibes" },
			{
				chords: "Em G Am D C Am B7 Em",
				play: "bass drums:full vibes muted:hook pluck",
			},
		],
	},
	{
		id: "open_sky",
		name: "Open Sky",
		...{ bpm: 116, key: "E", scale: "major", end: "E", loose: 0.004 },
		...{ roomSec: 2.4, tailSec: 3.6 },
		parts: {
			muted: {
				...{ sound: [0, 28], as: "broken", center: 64, level: -23, gate: 0.8 },
				...{ plays: "13231323", echo: 0.4, room: 0.2, pan: -0.25, low: 120 },
			},
			piano: {
				...{ sound: [0, 0], as: "chords", center: 66, level: -22, room: 0.3 },
				variants: { calm: "x-------", full: "x--x--x-" },
				low: 120,
			},
			lead: {
				...{ sound: [0, 27], as: "line", center: 76, level: -22.5, room: 0.4 },
				...{ echo: 0.4, gate: 1.1 },
				variants: {
					hook: "5 - - - 3 - - - | 2 - - - 7, - - - | 6, - - - 1 - 2 - | 3 - - - - - - - | 5 - - - 3 - - - | 2 - - - 5 - - - | 6 - - - 5 - 3 - | 2 - - - - - - -",
				},
			},
			strings: {
				...{ sound: [0, 49], as: "chords", center: 68, level: -25, room: 0.4 },
				...{ plays: "x-------", gate: 1.05, high: 6000 },
			},
			bass: {
				...{ sound: [0, 33], as: "bass", center: 40, level: -20.5, low: 35 },
				...{ plays: "rrrrrrrr", room: 0.03 },
			},
			drums: {
				...{ kit: 16, level: -20.5, room: 0.2, last: ["kick", "crash"] },
				variants: {
					pulse: { kick: "X...X..." },
					toms: { kick: "X...X...", tomLow: "..x..xx.", snare: "......x." },
					full: { kick: "X..xX...", snare: "..X...X.", hat: "xoxoxoxo" },
				},
			},
		},
		form: [
			{ chords: "E B C#m A", play: "muted" },
			{ chords: "E B C#m A", play: "muted piano:calm drums:pulse" },
			{ chords: "C#m A E B", play: "muted piano:calm strings bass drums:toms" },
			{
				chords: "E B C#m A E B A B",
				play: "muted piano:full strings bass drums:full lead:hook",
			},
			{ chords: "C#m A", play: "muted piano:calm strings" },
			{
				chords: "E B C#m A E B A B",
				play: "muted piano:full strings bass drums:full lead:hook",
			},
		],
	},
];
