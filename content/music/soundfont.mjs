import { execFileSync } from "node:child_process";
import { readFileSync, writeFileSync } from "node:fs";

export const rate = 44100;

/** Debian's package "musescore-general-soundfont" (MIT, parts of it free of any terms). */
const soundfont = "/usr/share/sounds/sf3/MuseScore_General.sf3";

/** Drums by the key that plays them in every kit. */
const drumKeys = {
	...{ kick: 36, rim: 37, snare: 38, clap: 39, tomLow: 45, tomMid: 47 },
	...{ tomHigh: 50, hat: 42, pedal: 44, open: 46, crash: 49, ride: 51 },
	...{ tambourine: 54, cowbell: 56, bongoHigh: 60, bongoLow: 61, slap: 62 },
	...{ congaHigh: 63, congaLow: 64, cabasa: 69, maracas: 70, guiro: 73 },
	...{ claves: 75, wood: 76, woodLow: 77, triangle: 81, shaker: 82 },
	...{ bells: 83, sticks: 31, splash: 55, chimes: 84 },
};

const ticksPerSecond = 1920;

function variableLength(value) {
	const bytes = [value & 127];
	for (let rest = value >> 7; rest; rest >>= 7)
		bytes.unshift((rest & 127) | 128);
	return bytes;
}

/** A MIDI file with one track. */
function midiFile(events) {
	const order = (event) => (event.bytes[0] >> 4 === 8 ? 0 : 1);
	const sorted = events
		.map((event) => ({
			...event,
			tick: Math.round(event.sec * ticksPerSecond),
		}))
		.sort((a, b) => a.tick - b.tick || order(a) - order(b));
	let tick = 0;
	const track = sorted.flatMap((event) => {
		const wait = variableLength(event.tick - tick);
		tick = event.tick;
		return [...wait, ...event.bytes];
	});
	track.push(0, 0xff, 0x2f, 0);
	const head = Buffer.from(
		"MThd\0\0\0\x06\0\0\0\x01\0\0MTrk\0\0\0\0",
		"latin1",
	);
	head.writeUInt16BE(ticksPerSecond / 2, 12);
	head.writeUInt32BE(track.length, 18);
	return Buffer.concat([head, Buffer.from(track)]);
}

/**
 * Plays parts with recorded instruments. A part has `sound` (bank and number) or `kit`,
 * and notes in seconds. Gives each one's left and right samples.
 */
export function playRecorded(parts, seconds, scratch) {
	if (!parts.length) return [];
	const slot = seconds + 1;
	const events = parts.flatMap(({ sound = [0, 0], kit, notes }, index) => {
		const from = index * slot;
		const channel = kit === undefined ? 0 : 9;
		const [bank, program] = kit === undefined ? sound : [0, kit];
		const select = [
			{ sec: from, bytes: [0xb0 | channel, 0, bank] },
			{ sec: from, bytes: [0xc0 | channel, program] },
		];
		return select.concat(
			notes.flatMap(({ sec, long, pitch, drum, loud }) => {
				const key = drum ? drumKeys[drum] : pitch;
				if (!key) throw new Error(`No kit has a ${drum}`);
				const velocity = Math.max(1, Math.min(127, Math.round(loud * 118)));
				const at = from + 0.01 + Math.max(0, sec);
				return [
					{ sec: at, bytes: [0x90 | channel, key, velocity] },
					{ sec: at + Math.max(0.04, long), bytes: [0x80 | channel, key, 0] },
				];
			}),
		);
	});
	events.push({ sec: parts.length * slot + 1, bytes: [0xb0, 1, 0] });
	const [midi, raw] = [`${scratch}.mid`, `${scratch}.raw`];
	writeFileSync(midi, midiFile(events));
	const off = ["synth.reverb.active=0", "synth.chorus.active=0"];
	const options = [
		...off,
		"synth.polyphony=400",
		"synth.dynamic-sample-loading=1",
	];
	execFileSync("fluidsynth", [
		...["-niq", "-r", `${rate}`, "-g", "0.3", "-T", "raw", "-O", "float"],
		...options.flatMap((option) => ["-o", option]),
		...["-F", raw, soundfont, midi],
	]);
	const bytes = readFileSync(raw);
	const all = new Float32Array(
		bytes.buffer,
		bytes.byteOffset,
		bytes.length >> 2,
	);
	return parts.map((_, index) => {
		const first = Math.round((index * slot + 0.01) * rate);
		const frames = Math.round(seconds * rate);
		return [0, 1].map((side) =>
			Float32Array.from(
				{ length: frames },
				(_, n) => all[2 * (first + n) + side] ?? 0,
			),
		);
	});
}
