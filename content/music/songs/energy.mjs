const houseKit = {
	kick: "bd_haus",
	clap: ["sn_dolf", 0.7],
	hat: ["hat_snap", 0.35],
	open: ["hat_cab", 0.3],
	crash: ["drum_cymbal_hard", 0.3],
};

export const energy = [
	{
		id: "neon_run2",
		name: "Neon Run",
		...{ bpm: 108, key: "A", scale: "minor", end: "Am", loose: 0, roomSec: 2 },
		parts: {
			arp: {
				...{ as: "broken", center: 69, level: -23, room: 0.2, echo: 0.3 },
				...{ plays: "1324354213243542", gate: 0.7, duck: 0.4 },
				synth: {
					...{ wave: "square", cutoff: 1800, sweep: 1.5, sweepDecay: 0.12 },
					...{ decay: 0.15, sustain: 0.3, release: 0.08, resonance: 0.4 },
				},
			},
			pad: {
				...{ as: "chords", center: 64, level: -25, room: 0.35, duck: 0.5 },
				plays: "x-------",
				synth: {
					...{ voices: 6, detune: 16, cutoff: 2200, attack: 0.2, release: 0.3 },
					sustain: 0.9,
				},
			},
			lead: {
				...{ as: "line", center: 81, level: -22, room: 0.35, echo: 0.35 },
				synth: {
					...{ voices: 3, detune: 9, cutoff: 3200, attack: 0.02, release: 0.2 },
					...{ sustain: 0.8, width: 0.4 },
				},
				variants: {
					hook: "5 - - - 3 - 1 - | 2 - - 3 2 - - - | 5 - - - 7 - 5 - | 4 - - 5 - - - - | 5 - - - 3 - 1 - | 6, - - 1 - - - - | 2 - - - 3 - 2 - | 1 - - - - - . .",
				},
			},
			bass: {
				...{ as: "bass", center: 38, level: -19, low: 32, duck: 0.55, room: 0 },
				...{ plays: "rrrrrrrrrrrrrr8r", gate: 0.7 },
				synth: {
					...{ voices: 2, detune: 5, cutoff: 500, sweep: 1.8, sweepDecay: 0.1 },
					...{
						sub: 0.8,
						width: 0,
						sustain: 0.6,
						release: 0.04,
						resonance: 0.3,
					},
				},
			},
			drums: {
				...{ kit: 24, level: -18.5, room: 0.12, last: ["kick", "crash"] },
				variants: {
					light: { kick: "X...X...X...X..." },
					full: {
						kick: "X...X...X...X...",
						snare: "....X.......X...",
						hat: "..x...x...x...x.",
						clap: "....x.......x...",
					},
					fill: {
						kick: "X...X...X...X...",
						snare: "....X...x.x.xxxX",
						hat: "..x...x.........",
					},
				},
			},
		},
		form: [
			{ chords: "F G", play: "arp drums:light" },
			{
				chords: "Am G C F Am F G Am",
				play: "arp bass drums:full pad lead:hook",
			},
			{ chords: "Am F C G", play: "arp bass drums:full pad" },
			{ chords: "F G Am", play: "arp pad drums:light" },
			{ chords: "G", play: "arp pad drums:fill" },
			{
				chords: "Am G C F Am F G Am",
				play: "arp bass drums:full pad lead:hook",
			},
		],
	},
	{
		id: "full_send2",
		name: "Full Send",
		...{
			bpm: 124,
			key: "F",
			scale: "minor",
			end: "Fm",
			loose: 0,
			roomSec: 1.4,
		},
		parts: {
			stabs: {
				...{ as: "chords", center: 65, level: -21, room: 0.25, duck: 0.6 },
				...{ plays: "..x..x....x..x..", gate: 0.6, low: 160 },
				synth: {
					...{ voices: 6, detune: 18, cutoff: 2600, sweep: 1.4, sustain: 0.5 },
					...{ sweepDecay: 0.15, decay: 0.18, release: 0.12 },
				},
			},
			pluck: {
				...{ as: "line", center: 77, level: -24, room: 0.3, echo: 0.35 },
				duck: 0.3,
				synth: {
					...{ wave: "bell", decay: 0.25, sustain: 0.1, release: 0.2 },
					cutoff: 7000,
				},
				variants: {
					hook: "1 . 1 . 3 . 1 . 5 . . 4 . . 3 . | 1 . 1 . 3 . 1 . 7, . . 1 . . . .",
				},
			},
			bass: {
				...{
					as: "bass",
					center: 41,
					level: -18.5,
					low: 32,
					duck: 0.7,
					room: 0,
				},
				...{ plays: "..r...r...r..rr.", gate: 0.8 },
				synth: {
					...{ wave: "square", cutoff: 420, sweep: 1.4, sweepDecay: 0.09 },
					...{ sub: 1, sustain: 0.7, release: 0.04 },
				},
			},
			drums: {
				...{
					samples: houseKit,
					level: -18,
					room: 0.06,
					last: ["kick", "crash"],
				},
				variants: {
					kick: { kick: "X...X...X...X..." },
					full: {
						kick: "X...X...X...X...",
						clap: "....X.......X...",
						hat: "x.oxx.oxx.oxx.ox",
						open: "..x...x...x...x.",
					},
					break: { clap: "....X.......X...", hat: "x.x.x.x.x.x.x.x." },
					roll: { clap: "x...x...x.x.x.x.|x.x.x.x.xxxxxxxx" },
				},
			},
		},
		form: [
			{ chords: "Db Eb", play: "stabs drums:kick" },
			{
				chords: "Fm Fm Db Eb Fm Fm Db Eb",
				play: "stabs bass drums:full pluck:hook",
			},
			{ chords: "Fm Fm Db Eb", play: "stabs bass drums:full" },
			{ chords: "Db Eb Cm Fm", play: "stabs drums:break pluck:hook" },
			{ chords: "Db Eb", play: "stabs drums:roll" },
			{
				chords: "Fm Fm Db Eb Fm Fm Db Eb",
				play: "stabs bass drums:full pluck:hook",
			},
		],
	},
	{
		id: "skyline2",
		name: "Skyline",
		...{ bpm: 128, key: "D", scale: "major", end: "D", loose: 0, roomSec: 2 },
		parts: {
			chords: {
				...{ as: "chords", center: 69, level: -20, room: 0.25, duck: 0.6 },
				...{
					low: 140,
					variants: { soft: "x-------", big: "X--X--X-X--X--X-" },
				},
				synth: {
					...{
						voices: 7,
						detune: 22,
						cutoff: 5200,
						sustain: 0.8,
						release: 0.1,
					},
				},
			},
			pluck: {
				...{ as: "broken", center: 74, level: -25, room: 0.3, echo: 0.3 },
				...{ plays: "3.12.31.23.12.41", gate: 0.7, duck: 0.3 },
				synth: {
					...{ wave: "triangle", decay: 0.12, sustain: 0.15, release: 0.1 },
					cutoff: 6000,
				},
			},
			lead: {
				...{ as: "line", center: 86, level: -21.5, room: 0.35, echo: 0.25 },
				synth: {
					...{ voices: 3, detune: 10, cutoff: 5000, release: 0.12, width: 0.5 },
					sustain: 0.85,
				},
				variants: {
					hook: "3 - - 3 2 - 1 - | 2 - - 2 3 - 5, - | 1 - - 1 2 - 3 - | 2 - - - - - . . | 3 - - 3 5 - 3 - | 2 - - 2 3 - 5 - | 6 - - 5 3 - 2 - | 1 - - - - - . .",
				},
			},
			bass: {
				...{ as: "bass", center: 38, level: -19, low: 32, duck: 0.7, room: 0 },
				...{ plays: "rr.rr.r.rr.rr.ra", gate: 0.85 },
				synth: {
					...{ cutoff: 600, sub: 0.9, sustain: 0.8, release: 0.04, width: 0 },
				},
			},
			drums: {
				...{
					samples: houseKit,
					level: -18,
					room: 0.08,
					last: ["kick", "crash"],
				},
				variants: {
					light: { kick: "X...X...X...X...", hat: "..x...x...x...x." },
					full: {
						kick: "X...X...X...X...",
						clap: "....X.......X...",
						open: "..x...x...x...x.",
						hat: "x.o.x.o.x.o.x.o.",
					},
					roll: { clap: "x...x...x...x...|x.x.x.x.x.x.x.x.|xxxxxxxxxxxxxxxx" },
				},
			},
		},
		form: [
			{ chords: "G A", play: "chords:soft pluck drums:roll" },
			{
				chords: "D A Bm G D A G D",
				play: "chords:big bass drums:full lead:hook",
			},
			{ chords: "Bm G D A", play: "chords:soft pluck drums:light bass" },
			{ chords: "D A Bm G", play: "chords:soft pluck drums:light" },
			{ chords: "G A Bm", play: "chords:soft pluck drums:roll" },
			{
				chords: "D A Bm G D A G D",
				play: "chords:big bass drums:full lead:hook pluck",
			},
		],
	},
	{
		id: "garage_door2",
		name: "Garage Door",
		...{ bpm: 144, key: "E", scale: "minor", end: "E5", loose: 0.005 },
		parts: {
			left: {
				...{ sound: [0, 29], as: "chords", center: 50, level: -22, pan: -0.7 },
				...{ variants: { muted: "xxxxxxxx", open: "X--x-x--" }, low: 90 },
				...{ high: 6500, room: 0.1, gate: 0.8 },
			},
			right: {
				...{ sound: [0, 30], as: "chords", center: 50, level: -23, pan: 0.7 },
				...{ variants: { muted: "xxxxxxxx", open: "X--x-x--" }, low: 90 },
				...{ high: 6000, room: 0.1, gate: 0.8, push: 0.011 },
			},
			lead: {
				...{ sound: [0, 29], as: "line", center: 76, level: -23, room: 0.3 },
				...{ echo: 0.2, high: 6500 },
				variants: {
					hook: "1 - - 1 3 - 4 - | 5 - - - 4 - 3 - | 4 - - 3 1 - 7, - | 1 - - - - - . . | 1 - - 1 3 - 4 - | 5 - - - 7 - 5 - | 4 - - 3 4 - 2 - | 1 - - - - - . .",
				},
			},
			bass: {
				...{ sound: [0, 34], as: "bass", center: 33, level: -20, low: 35 },
				...{ plays: "rrrrrrrr", room: 0.02 },
			},
			drums: {
				...{ kit: 16, level: -18.5, room: 0.12, last: ["kick", "crash"] },
				variants: {
					toms: { kick: "X.x.X.x.", tomLow: "..x...xx" },
					full: { kick: "X..xX.x.", snare: "..X...X.", hat: "xxxxxxxx" },
					big: {
						kick: "X..xX.x.|X.xxX.x.",
						snare: "..X...X.|..X...Xx",
						ride: "xxxxxxxx",
					},
				},
			},
		},
		form: [
			{ chords: "D5 A5", play: "left:muted drums:toms" },
			{
				chords: "E5 G5 D5 E5 E5 G5 D5 E5",
				play: "left:open right:open bass drums:big lead:hook",
			},
			{
				chords: "E5 G5 D5 A5 E5 G5 D5 A5",
				play: "left:muted right:muted bass drums:full",
			},
			{
				chords: "E5 G5 D5 E5 E5 G5 D5 E5",
				play: "left:open right:open bass drums:big lead:hook",
			},
			{
				chords: "E5 G5 D5 A5",
				play: "left:muted right:muted bass drums:full",
			},
			{
				chords: "E5 G5 D5 E5 E5 G5 D5 E5",
				play: "left:open right:open bass drums:big lead:hook",
			},
		],
	},
	{
		id: "black_ice",
		name: "Black Ice",
		...{ bpm: 140, key: "F", scale: "minor", end: "Fm", loose: 0, roomSec: 2 },
		parts: {
			bells: {
				...{ as: "line", center: 77, level: -22, room: 0.35, echo: 0.3 },
				synth: {
					...{ wave: "bell", decay: 0.5, sustain: 0.15, release: 0.3 },
					cutoff: 6000,
				},
				gate: 1.2,
				variants: {
					hook: "5 - 3 - 1 - 3 - | 6 - 3 - 1 - 3 - | 5 - 3 - 7, - 3 - | 4 - 2 - 7, - 2 - | 5 - - 5 - 4 3 - | 3 - - 1 - - . . | 3 - - 2 3 - 5 - | 4 - - 2 - - . .",
				},
			},
			pad: {
				...{ as: "chords", center: 65, level: -26, room: 0.4, duck: 0.5 },
				plays: "x-------",
				synth: {
					...{ voices: 5, detune: 14, cutoff: 1500, attack: 0.15 },
					...{ release: 0.4, sustain: 0.9 },
				},
			},
			bass: {
				...{ as: "bass", center: 33, level: -18, low: 30, room: 0, gate: 0.95 },
				plays: "r-----r---r-----|r-----r-----r-8-",
				synth: {
					...{ wave: "triangle", cutoff: 900, sub: 0.6, sustain: 0.75 },
					...{ decay: 0.6, release: 0.08, fall: 7, fallDecay: 0.04 },
				},
			},
			drums: {
				samples: {
					kick: "bd_808",
					snare: ["sn_generic", 0.55],
					clap: ["sn_dolf", 0.6],
					hat: ["hat_snap", 0.32],
					open: ["hat_cab", 0.3],
					crash: ["drum_cymbal_hard", 0.3],
				},
				...{ level: -18.5, room: 0.1, last: ["kick", "crash"] },
				variants: {
					light: { hat: "x.x.x.x.x.x.x.x.x.x.x.x.x.xxx.x." },
					full: {
						kick: "X.....x...X.....|X.....x.....X.x.",
						clap: "........X.......",
						snare: "........o.......",
						hat: "x.x.x.x.x.x.xxx.x.x.x.x.x.x.x.x.|x.x.x.x.x.x.x.x.x.xxxxx.x.x.xxxx",
						open: "..............x.|................",
					},
				},
			},
		},
		form: [
			{ chords: "Ab Eb", play: "pad drums:light" },
			{
				chords: "Fm Db Ab Eb Fm Db Ab Eb",
				play: "bells:hook pad bass drums:full",
			},
			{ chords: "Fm Db Ab Eb", play: "pad bass drums:full" },
			{
				chords: "Fm Db Ab Eb Fm Db Ab Eb",
				play: "bells:hook pad drums:light",
			},
			{
				chords: "Fm Db Ab Eb Fm Db Ab Eb",
				play: "bells:hook pad bass drums:full",
			},
		],
	},
	{
		id: "corner_store2",
		name: "Corner Store",
		...{ bpm: 92, key: "A", scale: "minor", end: "Am9", loose: 0.007 },
		...{ swing: 0.22, swingUnit: 0.25 },
		parts: {
			piano: {
				...{ sound: [0, 0], as: "chords", center: 64, level: -21.5, low: 140 },
				...{ high: 5000, room: 0.15, plays: "x--x..x-..x.....", gate: 0.85 },
			},
			sax: {
				...{ sound: [0, 66], as: "line", center: 69, level: -22, room: 0.25 },
				...{ echo: 0.2, high: 6500 },
				variants: {
					hook: "5 - - 3 - 4 5 - | 4 - - - 1 - . . | 2 - - 7, - 1 2 - | 3 - - - . . . . | 5 - - 3 - 4 5 - | 6 - 5 - 4 - 1 - | 2 - - 4 - - 2 - | 1 - - - . . . .",
				},
			},
			bass: {
				...{ sound: [0, 32], as: "bass", center: 38, level: -19, low: 35 },
				...{ plays: "r--r..r-..5-..a-", room: 0.03, high: 1400 },
			},
			drums: {
				samples: {
					kick: ["bd_fat", 1],
					snare: ["sn_dub", 0.6],
					hat: ["drum_cymbal_closed", 0.35, "lowpass=f=9000"],
					open: ["drum_cymbal_pedal", 0.35, "lowpass=f=9000"],
				},
				...{ level: -18.5, room: 0.08, last: ["kick"], push: 0.006 },
				variants: {
					light: { hat: "x.x.x.x.x.x.x.x." },
					full: {
						kick: "X..x......Xx....|X..x...x..X.....",
						snare: "....X.......X...|....X..o....X..o",
						hat: "x.x.x.x.x.x.x.xo",
						open: "..............x.|................",
					},
				},
			},
		},
		form: [
			{ chords: "E7", play: "piano drums:light" },
			{
				chords: "Am9 Dm9 G9 Cmaj7 Am9 Dm9 G9 Am9",
				play: "piano bass drums:full sax:hook",
			},
			{ chords: "Fmaj7 Em7 Dm9 E7", play: "piano bass drums:full" },
			{
				chords: "Am9 Dm9 G9 Cmaj7 Am9 Dm9 G9 Am9",
				play: "piano bass drums:full sax:hook",
			},
		],
	},
];
