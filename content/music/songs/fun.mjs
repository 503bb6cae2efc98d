export const fun = [
	{
		id: "sneaky_cat",
		name: "Sneaky Cat",
		...{ bpm: 108, key: "C", scale: "harmonic", end: "Cm", loose: 0.005 },
		swing: 0.14,
		parts: {
			low: {
				...{ sound: [50, 45], as: "bass", center: 41, level: -20, room: 0.2 },
				...{ plays: "r.5.r.a.", gate: 0.7, low: 40 },
			},
			plucked: {
				...{
					sound: [20, 45],
					as: "chords",
					center: 67,
					level: -23,
					room: 0.25,
				},
				...{ plays: "..x...x.", gate: 0.5, pan: -0.2 },
			},
			bassoon: {
				...{ sound: [0, 70], as: "line", center: 60, level: -21, room: 0.2 },
				gate: 0.75,
				variants: {
					hook: "1 . 1 2 3 . 1 . | 5 . 5 . 4 3 2 . | 3 . 3 4 5 . 3 . | 2 . 7, . 1 - . . | 1 . 1 2 3 . 1 . | 6 . 5 . 4 3 4 . | 5 . 4 3 2 . 7, . | 1 . . . . . . .",
				},
			},
			clarinet: {
				...{ sound: [0, 71], as: "line", center: 72, level: -22.5, room: 0.2 },
				gate: 0.75,
				variants: {
					hook: "1 . 1 2 3 . 1 . | 5 . 5 . 4 3 2 . | 3 . 3 4 5 . 3 . | 2 . 7, . 1 - . . | 1 . 1 2 3 . 1 . | 6 . 5 . 4 3 4 . | 5 . 4 3 2 . 7, . | 1 . . . . . . .",
				},
			},
			ticks: {
				...{ kit: 0, level: -27, room: 0.2, last: ["wood"] },
				variants: {
					few: { wood: "x...x...", woodLow: "......x." },
					more: { wood: "x...x.x.", woodLow: "..x...x.", shaker: "xoxoxoxo" },
				},
			},
		},
		form: [
			{ chords: "Cm Cm", play: "low ticks:few" },
			{
				chords: "Cm G7 Cm G7 Cm Fm G7 Cm",
				play: "low plucked ticks:few bassoon:hook",
			},
			{ chords: "Fm Cm Fm G7", play: "low plucked ticks:more" },
			{
				chords: "Cm G7 Cm G7 Cm Fm G7 Cm",
				play: "low plucked ticks:more bassoon:hook clarinet:hook",
			},
		],
	},
	{
		id: "extra_life",
		name: "Extra Life",
		...{ bpm: 140, key: "C", scale: "major", end: "C", loose: 0, roomSec: 0.8 },
		parts: {
			lead: {
				...{ as: "line", center: 84, level: -21, room: 0.08, echo: 0.2 },
				synth: {
					...{ wave: "square", cutoff: 8000, sustain: 0.7, release: 0.03 },
					decay: 0.15,
				},
				gate: 0.85,
				variants: {
					hook: "5 . 5 3 5 . 1' . | 7 . 5 . 2 - - . | 6 . 6 5 6 . 1' . | 5 - - - 3 - . . | 4 . 4 3 4 . 6 . | 5 . 3 . 1 - - . | 2 . 3 . 4 . 7 . | 1' - - - . . . .",
				},
			},
			arp: {
				...{ as: "broken", center: 72, level: -26, pan: 0.3, room: 0.05 },
				...{ plays: "1234123412341234", gate: 0.7 },
				synth: {
					...{ wave: "square", cutoff: 5000, sustain: 0.4, release: 0.02 },
					decay: 0.05,
				},
			},
			bass: {
				...{ as: "bass", center: 45, level: -21, plays: "r.r.8.r.", gate: 0.8 },
				...{ low: 40, room: 0 },
				synth: { wave: "triangle", cutoff: 6000, sustain: 1, release: 0.02 },
			},
			drums: {
				samples: {
					kick: ["bd_chip", 1],
					snare: ["elec_snare", 0.7],
					hat: ["elec_tick", 0.5],
				},
				...{ level: -21, room: 0.04, last: ["kick"] },
				variants: {
					light: { hat: "x.x.x.x." },
					full: { kick: "X..xX...", snare: "..X...X.", hat: "xxxxxxxx" },
				},
			},
		},
		form: [
			{ chords: "C G F G", play: "arp drums:light" },
			{ chords: "C G F C F C G C", play: "arp bass drums:full lead:hook" },
			{ chords: "Am Em F C Am Em F G", play: "arp bass drums:full" },
			{ chords: "C G F C F C G C", play: "arp bass drums:full lead:hook" },
		],
	},
	{
		id: "silent_film",
		name: "Silent Film",
		...{ bpm: 176, key: "C", scale: "major", end: "C", loose: 0.006 },
		parts: {
			left: {
				...{ sound: [0, 3], as: "bass", center: 41, level: -22, room: 0.12 },
				...{ plays: "r.5.", gate: 0.7, low: 50 },
			},
			chords: {
				...{ sound: [0, 3], as: "chords", center: 60, level: -23, room: 0.12 },
				...{ plays: ".x.x", gate: 0.5 },
			},
			right: {
				...{ sound: [0, 3], as: "line", center: 84, level: -20.5, room: 0.15 },
				below: 12,
				variants: {
					hook: "5 3 5 1' - 5 3 - | 5 3 5 6 - - 5 - | 4 2 4 7 - 4 2 - | 4 2 4 5 - - . . | 5 3 5 1' - 5 3 - | 1 2 3 6 - - 5 - | 4 - 6 - 5 - 7, - | 1 - - - . . . .",
					trio: "6 - 4 6 - 4 6 - | 1' - - - 6 - - - | 5 - 3 5 - 3 5 - | 1' - - - 5 - - - | 4 - 2 4 - 2 4 - | 6 - - - 5 - 4 - | 3 - 1 - 2 - 7, - | 1 - - - . . . .",
				},
			},
			drums: {
				...{ kit: 40, level: -29, room: 0.1, last: ["splash"] },
				plays: { kick: "x.x.", snare: ".x.x", wood: "....|...x" },
			},
		},
		form: [
			{ chords: "C G7 C G7", play: "left chords" },
			{ chords: "C C G7 G7 C Am Dm,G7 C", play: "left chords right:hook" },
			{
				chords: "C C G7 G7 C Am Dm,G7 C",
				play: "left chords right:hook drums",
			},
			{ chords: "F F C C G7 G7 C,G7 C", play: "left chords right:trio drums" },
			{
				chords: "C C G7 G7 C Am Dm,G7 C",
				play: "left chords right:hook drums",
			},
			{ chords: "F F C C G7 G7 C,G7 C", play: "left chords right:trio drums" },
		],
	},
	{
		id: "brass_parade2",
		name: "Brass Parade",
		...{ bpm: 116, key: "Bb", scale: "major", end: "Bb", loose: 0.008 },
		swing: 0.12,
		parts: {
			tuba: {
				...{ sound: [0, 58], as: "bass", center: 41, level: -20, room: 0.2 },
				...{ plays: "r.5.r.5a", gate: 0.7, low: 40 },
			},
			trombones: {
				...{ sound: [0, 57], as: "chords", center: 58, level: -24, room: 0.2 },
				...{ plays: ".x.x.xx.", gate: 0.6, pan: -0.3 },
			},
			trumpet: {
				...{ sound: [0, 56], as: "line", center: 70, level: -21, room: 0.25 },
				...{ thirds: true, gate: 0.9 },
				variants: {
					hook: "5 - 5 6 5 - 3 - | 1' - - 7 6 - - . | 5 - 5 6 5 - 3 - | 2 - - - . . 2 3 | 4 - 4 5 4 - 2 - | 6 - - 5 4 - - . | 3 - 5 - 2 - 7, - | 1 - - - . . . .",
				},
			},
			drums: {
				...{ kit: 0, level: -20.5, room: 0.18, last: ["kick", "crash"] },
				variants: {
					roll: { snare: "x.oox.oox.oxxoxx", kick: "X.......X......." },
					full: {
						kick: "X..x..x.X..x..x.",
						snare: "x.ooX.oox.ooX.xx",
						cowbell: "x...x...x...x...",
						crash:
							"X...............|................|................|................",
					},
				},
			},
		},
		form: [
			{ chords: "Bb", play: "drums:roll" },
			{
				chords: "Bb Eb Bb F7 F7 Eb Bb,F7 Bb",
				play: "drums:full tuba trombones trumpet:hook",
			},
			{ chords: "Eb Bb F7 Bb Eb Bb C7 F7", play: "drums:full tuba trombones" },
			{
				chords: "Bb Eb Bb F7 F7 Eb Bb,F7 Bb",
				play: "drums:full tuba trombones trumpet:hook",
			},
		],
	},
];
