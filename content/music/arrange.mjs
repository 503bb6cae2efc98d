import {
	chordOf,
	degreePitch,
	nearest,
	pitchClass,
	thirdBelow,
	voicing,
} from "./harmony.mjs";

// From a song as written down (songs/*.mjs) to notes: { at, long } in beats, pitch, loud
// from 0 to 1. A pattern has one sign for each step of a bar, or more bars between "|".

const loudness = { X: 1, x: 0.78, o: 0.45, D: 0.9, U: 0.62 };

/** The same "chance" in every run, so that a song stays as it is. */
export function dice(seed) {
	let state = [...seed].reduce((sum, c) => (sum * 31 + c.charCodeAt(0)) | 0, 7);
	return () => {
		state = (Math.imul(state, 1664525) + 1013904223) | 0;
		return (state >>> 0) / 2 ** 32;
	};
}

/** Signs of a pattern with their places; "-" makes the one before longer. */
function stepsOf(pattern, bars, beats) {
	const written = pattern.split("|").map((bar) => bar.trim());
	const steps = [];
	for (let bar = 0; bar < bars; bar++) {
		const text = written[bar % written.length];
		const signs = text.includes(" ") ? text.split(/\s+/) : [...text];
		const long = beats / signs.length;
		for (const [index, sign] of signs.entries()) {
			if (sign === "-" && steps.length) steps.at(-1).long += long;
			else steps.push({ sign, at: bar * beats + index * long, long });
		}
	}
	return steps.filter(({ sign }) => sign !== "." && sign !== "-");
}

/** The chord at a beat, of a section's "C G,Am F" with one or more chords a bar. */
function chordTimes(text, beats) {
	return text.split(/\s+/).flatMap((bar, index) => {
		const inBar = bar.split(",");
		return inBar.map((symbol, n) => ({
			at: (index + n / inBar.length) * beats,
			chord: chordOf(symbol),
		}));
	});
}

const players = {
	/** Chords, each as long as the pattern tells. */
	chords({ part, steps, chordAt, memory }) {
		return steps.flatMap(({ sign, at, long }) => {
			memory.last = voicing(chordAt(at), part.center, memory.last);
			return memory.last.map((pitch) => ({
				at,
				long: long * (part.gate ?? 0.95),
				pitch,
				loud: loudness[sign],
			}));
		});
	},
	/** A hand over the strings: one after the other, down or up, ringing on. */
	strum({ part, steps, chordAt, memory }) {
		return steps.flatMap(({ sign, at, long }, index) => {
			memory.last = voicing(chordAt(at), part.center, memory.last);
			const [low, ...rest] = memory.last;
			const strings = [low, ...rest, low + 12].sort((a, b) => a - b);
			const order = sign === "U" ? strings.reverse().slice(0, 3) : strings;
			const until = (steps[index + 1]?.at ?? at + long) - at;
			return order.map((pitch, string) => ({
				at: at + string * 0.022,
				long: Math.max(until, long) * (part.gate ?? 1),
				pitch,
				loud: loudness[sign] * (1 - 0.05 * string),
			}));
		});
	},
	/** The chord's tones one by one: 1 is the lowest, those above the chord an octave up. */
	broken({ part, steps, chordAt, memory }) {
		let symbol;
		return steps.map(({ sign, at, long }) => {
			const chord = chordAt(at);
			if (chord.symbol !== symbol)
				memory.last = voicing(chord, part.center, memory.last);
			symbol = chord.symbol;
			const index = Number.parseInt(sign, 16) - 1;
			const count = memory.last.length;
			return {
				at,
				long: long * (part.gate ?? 1.6),
				pitch: memory.last[index % count] + 12 * Math.floor(index / count),
				loud: at % 1 === 0 ? 0.8 : 0.62,
			};
		});
	},
	/** r root, 5 fifth, 3 third, 8 octave, a a step on the way to the next root. */
	bass({ part, steps, chordAt, total }) {
		return steps.map(({ sign, at, long }) => {
			const chord = chordAt(at);
			const root = nearest(part.center, chord.bass);
			const next = nearest(root, chordAt((at + long) % total).bass);
			const pitch = {
				r: root,
				5: nearest(root + 5, chord.fifth),
				3: nearest(root + 4, chord.third),
				8: root + 12,
				a: next > root ? next - 2 : next + (next === root ? -2 : 1),
			}[sign];
			return {
				at,
				long: long * (part.gate ?? 0.92),
				pitch,
				loud: at % 1 === 0 ? 0.85 : 0.7,
			};
		});
	},
	/** A recorded loop for as long as its section. */
	loop: ({ total }) => [{ at: 0, long: total, loud: 1 }],
	/** A melody in steps of the scale. */
	line({ part, steps, song }) {
		const tonic = nearest(part.center, pitchClass(song.key));
		return steps.flatMap(({ sign, at, long }) => {
			const pitch = degreePitch(sign, tonic, song.scale);
			const loud = at % 2 === 0 ? 0.82 : at % 1 === 0 ? 0.75 : 0.66;
			const note = { at, long: long * (part.gate ?? 0.97), pitch, loud };
			const second = part.thirds
				? thirdBelow(pitch, tonic, song.scale)
				: part.below && pitch - part.below;
			return second
				? [note, { ...note, pitch: second, loud: loud * 0.6 }]
				: [note];
		});
	},
};

const isKit = (part) => part.kit !== undefined || part.samples !== undefined;

/** Notes of a drum kit: one pattern for each drum. */
function drumNotes(patterns, bars, beats) {
	return Object.entries(patterns).flatMap(([drum, pattern]) =>
		stepsOf(pattern, bars, beats).map(({ sign, at, long }) => ({
			...{ at, long, drum },
			loud: loudness[sign],
		})),
	);
}

/**
 * All notes of a song by part, in beats from its start, and its length. The last chord
 * rings out in bars of its own, so that the song can begin again in time.
 */
export function arrange(song) {
	const beats = song.beats ?? 4;
	const notes = Object.fromEntries(
		Object.keys(song.parts).map((name) => [name, []]),
	);
	const memories = {};
	const harmony = [];
	let bar = 0;
	for (const section of song.form) {
		const chords = chordTimes(section.chords, beats);
		const bars = section.chords.split(/\s+/).length;
		const total = bars * beats;
		const chordAt = (at) =>
			chords.findLast((chord) => chord.at <= at + 1e-6).chord;
		for (const { at, chord } of chords)
			harmony.push({ at: at + bar * beats, chord });
		for (const entry of section.play.split(/\s+/)) {
			const [name, variant] = entry.split(":");
			const part = song.parts[name];
			if (!part) throw new Error(`${song.id} has no part ${name}`);
			const written = variant ? part.variants[variant] : (part.plays ?? "x");
			if (!written) throw new Error(`${song.id}: ${entry} is not written`);
			memories[name] ??= {};
			const played = isKit(part)
				? drumNotes(written, bars, beats)
				: players[part.as]({
						...{ part, song, chordAt, total, memory: memories[name] },
						steps: stepsOf(written, bars, beats),
					});
			for (const note of played)
				notes[name].push({ ...note, at: note.at + bar * beats });
		}
		bar += bars;
	}
	end(song, notes, memories, bar * beats, beats);
	const secondsPerBar = (beats * 60) / song.bpm;
	const ringing = Math.ceil((song.tailSec ?? 3.2) / secondsPerBar);
	harmony.push({ at: bar * beats, chord: chordOf(song.end) });
	return { notes, harmony, totalBeats: (bar + ringing) * beats };
}

function end(song, notes, memories, at, beats) {
	const chord = chordOf(song.end);
	const { play } = song.form.at(-1);
	for (const entry of play.split(/\s+/)) {
		const name = entry.split(":")[0];
		const part = song.parts[name];
		const long = part.endBeats ?? beats;
		if (part.loop) continue;
		if (isKit(part)) {
			for (const drum of part.last ?? [])
				notes[name].push({ at, long, drum, loud: 0.8 });
		} else if (part.as === "bass") {
			const pitch = nearest(part.center, chord.bass);
			notes[name].push({ at, long, pitch, loud: 0.8 });
		} else if (part.as === "line") {
			const last = notes[name].at(-1)?.pitch ?? part.center;
			notes[name].push({
				at,
				long,
				pitch: nearest(last, chord.root),
				loud: 0.7,
			});
		} else
			for (const [string, pitch] of voicing(
				chord,
				part.center,
				memories[name].last,
			).entries())
				notes[name].push({ at: at + string * 0.03, long, pitch, loud: 0.72 });
	}
}

/** Half steps over a chord's root that sound well when they last. */
function restful({ root, tones }) {
	const has = (step) => tones.includes((root + step) % 12);
	if (has(3)) return [0, 2, 3, 5, 7, 9, 10];
	if (has(4)) return [0, 2, 4, 7, 9, has(10) ? 10 : 11];
	return [0, 2, 3, 4, 5, 7, 9, 10];
}

/** Long notes of a melody that rub against the chord under them; none should. */
export function clashes(song, { notes, harmony }) {
	const found = [];
	for (const [name, part] of Object.entries(song.parts)) {
		if (part.as !== "line") continue;
		for (const [index, { at, long, pitch }] of notes[name].entries()) {
			const next = notes[name][index + 1]?.pitch ?? pitch;
			const passes =
				long / (part.gate ?? 1) < 1.1 &&
				next !== pitch &&
				Math.abs(next - pitch) < 3;
			if (long < 0.9 || passes) continue;
			const { chord } = harmony.findLast((h) => h.at <= at + long / 2);
			const step = (pitch - chord.root + 120) % 12;
			if (!restful(chord).includes(step))
				found.push(`${name} at ${at}: ${step} over ${chord.symbol}`);
		}
	}
	return found;
}
