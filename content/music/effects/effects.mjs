import { recorded, sample } from "../samples.mjs";
import { playRecorded, rate } from "../soundfont.mjs";
import { unpacked } from "../unpacked.mjs";
import { cheers } from "./cheers.mjs";
import { crickets, fire, rain, stream, waves, wind } from "./endless.mjs";
import { bubbles, mixed, tone, whoosh } from "./noises.mjs";
import { recording } from "./recordings.mjs";

/** A short cue out of the package of sounds for apps. */
const cue = (style, name, filters) => () =>
	recorded(`${unpacked("uisfx")}/sounds/${style}/${name}.ogg`, filters);

const hit = (name, filters) => () => sample(name, filters);

/** Notes on recorded instruments: [instrument, [seconds, pitch or drum, length, loudness]…]. */
const played =
	(seconds, ...parts) =>
	() => {
		const sides = playRecorded(
			parts.map(([instrument, ...notes]) => ({
				...instrument,
				notes: notes.map(([sec, key, long, loud = 0.8]) => ({
					...{ sec, long, loud },
					...(typeof key === "string" ? { drum: key } : { pitch: key }),
				})),
			})),
			seconds,
			"/tmp/klipora-effect",
		);
		return [0, 1].map((side) => mixed(...sides.map((part) => part[side])));
	};

/** For what is loudest where it ends: sounds fade out in their last quarter of a second. */
function thenSilence(side) {
	const out = new Float32Array(side.length + Math.round(0.25 * rate));
	out.set(side);
	return out;
}

const both = (sound) => [sound, sound];
const fade =
	(seconds, power = 2) =>
	(sec) =>
		(1 - sec / seconds) ** power;
const kit = { kit: 0 };
const brass = { sound: [0, 61] };
const chord = (sec, pitches, long, loud) =>
	pitches.map((pitch) => [sec, pitch, long, loud]);

const move = {
	whoosh_quick: ["Quick Whoosh", () => whoosh(0.45, 500, 4200)],
	whoosh_deep: ["Deep Whoosh", () => whoosh(1.1, 90, 900)],
	whoosh_long: ["Long Whoosh", () => whoosh(1.8, 200, 3600, 0.75)],
	whip: ["Whip", () => whoosh(0.22, 900, 6500, 0.7)],
	swoosh: ["Swoosh", hit("perc_swoosh")],
	air: ["Air", hit("ambi_swoosh")],
	dark_pass: ["Dark Pass", hit("ambi_dark_woosh")],
	riser2: [
		"Riser",
		() => {
			const air = whoosh(2.8, 180, 6000, 0.97);
			const pitch = tone(
				2.8,
				(sec) => 130 * 2 ** (sec * 0.9),
				(sec) => 0.12 * (sec / 2.8) ** 2 * Math.min(1, (2.8 - sec) * 20),
			);
			return air.map((side) => thenSilence(mixed(side, pitch)));
		},
	],
	drop: [
		"Drop",
		() => both(tone(1.6, (s) => 42 + 260 * Math.exp(-s * 5), fade(1.6))),
	],
	boom2: [
		"Cinema Boom",
		() => {
			const drum = sample("perc_impact2");
			const rumble = sample(
				"misc_cineboom",
				"atrim=start=1.3:end=5,asetpts=PTS-STARTPTS,afade=t=out:d=3.7",
			);
			const low = tone(3.6, (s) => 34 + 50 * Math.exp(-s * 7), fade(3.6));
			return [0, 1].map((side) => mixed(drum[side], rumble[side], low));
		},
	],
	impact: ["Impact", hit("perc_impact1")],
	heavy_hit: ["Heavy Hit", hit("perc_impact2")],
	reverse_cymbal2: [
		"Reverse Cymbal",
		() =>
			hit("drum_cymbal_hard", "areverse,atrim=start=0.4")().map(thenSilence),
	],
	rewind: ["Rewind", hit("vinyl_rewind")],
	scratch: ["Record Scratch", hit("vinyl_scratch")],
	backspin: ["Backspin", hit("vinyl_backspin")],
	glitch: ["Glitch", hit("glitch_perc3")],
};

const tap = {
	click: ["Click", cue("mechanical", "press")],
	double_click: ["Double Click", cue("mechanical", "double-click")],
	typing: [
		"Typing",
		() => {
			const key = cue("mechanical", "typing")();
			const times = [
				0, 0.13, 0.24, 0.4, 0.49, 0.6, 0.86, 0.97, 1.1, 1.19, 1.35,
			];
			const long = Math.round(1.5 * rate);
			return key.map((side) => {
				const typed = new Float32Array(long);
				for (const [index, sec] of times.entries())
					for (const [n, value] of side.entries())
						typed[Math.round(sec * rate) + n] +=
							value * (1 - 0.12 * (index % 3));
				return typed;
			});
		},
	],
	soft_tap: ["Soft Tap", cue("organic", "select")],
	pop: ["Pop", cue("rubber", "open")],
	switch_on: ["Switch", cue("mechanical", "toggle-on")],
	message: ["Message", cue("soft", "receive")],
	sent: ["Sent", cue("soft", "send")],
	notification: ["Notification", cue("glass", "notification")],
	success: ["Success", cue("glass", "success")],
	error: ["Error", cue("minimal", "error")],
	coin: ["Coin", cue("arcade", "bonus")],
	level_up: ["Level Up", cue("arcade", "level-up")],
	scanning: ["Scanning", cue("scifi", "scanning")],
	camera: [
		"Camera",
		() => {
			const shutter = sample("elec_tick", "highpass=f=900");
			const back = sample(
				"perc_snap",
				"volume=0.5,highpass=f=1200,adelay=90|90",
			);
			return [0, 1].map((side) => mixed(shutter[side], back[side]));
		},
	],
	cash: ["Cash Register", hit("perc_till")],
};

function applause() {
	const hands = played(6.5, [
		{ sound: [0, 126] },
		...[60, 64, 55].map((pitch, n) => [n * 0.1, pitch, 6, 1 - 0.05 * n]),
	])();
	// Some begin later than others, and it gets thin before it ends.
	const many = (sec) =>
		Math.min(1, 0.25 + sec / 0.9) * Math.min(1, (6.5 - sec) / 3) ** 1.6;
	return hands.map((side) => side.map((value, n) => value * many(n / rate)));
}

const people = {
	applause2: ["Applause", applause],
	cheering: [
		"Cheering",
		() => {
			const hands = applause();
			return cheers().map((side, n) =>
				mixed(
					side,
					hands[n].map((value) => 0.3 * value),
				),
			);
		},
	],
	laughter: [
		"Laughter",
		() =>
			both(recording("Laugh").map((value, n) => value * Math.min(1, n / 500))),
	],
	drum_roll2: [
		"Drum Roll",
		() => {
			const roll = sample(
				"drum_roll",
				"atrim=start=3.4:end=5.85,asetpts=PTS-STARTPTS,volume='0.4+t':eval=frame",
			);
			const end = "adelay=2430|2430";
			const hits = [
				sample("drum_cymbal_hard", `${end}`),
				sample("drum_heavy_kick", `volume=0.5,${end}`),
			];
			return [0, 1].map((side) =>
				mixed(roll[side], ...hits.map((sound) => sound[side])),
			);
		},
	],
	rimshot: [
		"Ba-Dum Tss",
		played(1.9, [
			kit,
			...[
				[0, "tomMid", 0.2, 0.9],
				[0.17, "tomLow", 0.2, 1],
			],
			...[
				[0.48, "kick", 0.3, 0.9],
				[0.48, "splash", 1, 1],
			],
		]),
	],
	tada: [
		"Ta-Da!",
		played(
			2.4,
			[
				brass,
				...chord(0, [60, 64, 67, 72], 0.13, 0.85),
				...chord(0.2, [60, 64, 67, 72, 76], 1.3, 1),
			],
			[kit, [0.2, "crash", 1, 0.7]],
		),
	],
	fanfare: [
		"Fanfare",
		played(3, [
			{ sound: [0, 56] },
			...[67, 67, 67].map((pitch, n) => [n * 0.14, pitch, 0.11, 0.9]),
			[0.42, 72, 0.4, 1],
			...[
				[0.84, 67, 0.25, 0.9],
				[1.12, 76, 1.3, 1],
				[1.12, 72, 1.3, 0.9],
			],
		]),
	],
	sad_trombone: [
		"Sad Trombone",
		played(3.2, [
			{ sound: [0, 57] },
			[0, 62, 0.36],
			[0.42, 61, 0.36],
			[0.84, 60, 0.36],
			[1.26, 59, 1.5, 0.9],
		]),
	],
	suspense: [
		"Suspense",
		played(3.4, [{ sound: [0, 44] }, ...chord(0, [48, 54, 60, 63], 2.7, 0.85)]),
	],
	shock: [
		"Dun Dun Duuun",
		played(
			3.6,
			[
				brass,
				...chord(0, [48, 51, 55], 0.28, 1),
				...chord(0.42, [45, 48, 51], 0.28, 1),
				...chord(0.84, [42, 45, 51, 54], 1.8, 1),
			],
			[
				{ sound: [0, 47] },
				[0, 36, 0.4, 1],
				[0.42, 33, 0.4, 1],
				[0.84, 30, 2, 1],
			],
		),
	],
	magic: [
		"Magic",
		played(2.8, [
			{ sound: [0, 9] },
			...Array.from({ length: 16 }, (_, n) => [
				n * 0.055,
				79 + [0, 2, 4, 7, 9][n % 5] + 12 * Math.floor(n / 5),
				0.8,
				0.5 + n / 50,
			]),
		]),
	],
	harp: [
		"Dream Harp",
		played(3, [
			{ sound: [0, 46] },
			...Array.from({ length: 22 }, (_, n) => [
				n * 0.045,
				60 + [0, 2, 4, 6, 8, 10][n % 6] + 12 * Math.floor(n / 6),
				1.5,
				0.7,
			]),
		]),
	],
	bell: ["Bell", played(3.2, [{ sound: [0, 14] }, [0, 72, 3, 0.95]])],
	church_bell: [
		"Church Bell",
		played(4.5, [{ sound: [8, 14] }, [0, 55, 4.2, 1]]),
	],
	telephone: ["Telephone", played(2.6, [{ sound: [0, 124] }, [0, 72, 2, 1]])],
	buzzer: [
		"Wrong Answer",
		() =>
			both(
				tone(
					0.9,
					() => 116,
					(s) => Math.min(1, (0.9 - s) * 30),
					(p) => Math.sign(Math.sin(p)) + 0.6 * Math.sign(Math.sin(p * 1.5)),
				),
			),
	],
	boing: [
		"Boing",
		() =>
			both(
				tone(
					1,
					(s) => 170 + 90 * Math.sin(s * 60) * Math.exp(-s * 4) + 120 * s,
					fade(1, 1.6),
					(p) => Math.sin(p + 1.6 * Math.sin(p)),
				),
			),
	],
	heartbeat2: [
		"Heartbeat",
		() => {
			const beat = recording("HeartBeat");
			const beats = new Float32Array(Math.round(3.5 * rate));
			for (const sec of [0, 0.86, 1.72, 2.58])
				for (const [n, value] of beat.entries()) {
					const edge = Math.min(1, n / 200, (beat.length - n) / 2000);
					beats[Math.round(sec * rate) + n] = value * edge;
				}
			return both(beats);
		},
	],
	door: ["Door", hit("perc_door")],
	burp: ["Burp", hit("misc_burp")],
};

const nature = {
	thunder2: [
		"Thunder",
		() => ["L", "R"].map((side) => recording(`Thunder(${side})`)),
	],
	underwater: ["Bubbles", () => bubbles(3, 16, 220)],
	birds: [
		"Birds",
		played(6, [
			{ sound: [0, 123] },
			...[0, 0.9, 1.6, 2.9, 3.5, 4.4].map((sec, n) => [
				sec,
				60 + [0, 5, 2, 7, 4, 0][n],
				1.2,
				0.6 + 0.08 * (n % 4),
			]),
		]),
	],
	crow: ["Crow", hit("misc_crow")],
};

/** These go on for longer than most films, and then fade away. */
const ongoing = {
	rain3: ["Rain", rain],
	stream3: ["Stream", stream],
	fire2: ["Fire", fire],
	wind3: ["Wind", wind],
};

/** These begin again without a gap. */
const endless = {
	waves2: ["Waves", waves],
	crickets2: ["Crickets", crickets],
};

const inCatalog = (section, sounds, kind = {}) =>
	Object.entries(sounds).map(([id, [name, make]]) => ({
		...{ id, name, make, section, ...kind },
	}));

/** All short sounds: what makes them, and where the catalog shows them. */
export const effects = [
	...inCatalog("move", move),
	...inCatalog("tap", tap),
	...inCatalog("people", people),
	...inCatalog("nature", ongoing, { isOngoing: true }),
	...inCatalog("nature", endless, { isEndless: true }),
	...inCatalog("nature", nature),
];
