// Renders the songs named, or all of a file: `node content/music/renderSong.mjs ID…`.
import { mkdirSync, mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { arrange, clashes, dice } from "./arrange.mjs";
import { master, measured, mixParts } from "./mix.mjs";
import { playLoop, playSamples } from "./samples.mjs";
import { songs } from "./songs/songs.mjs";
import { playRecorded } from "./soundfont.mjs";
import { playSynth } from "./synth.mjs";

const shipped = `${import.meta.dirname}/../shipped/assets/music`;

/** A player never hits the beat like a machine, and some music swings. */
function timed(notes, song, name) {
	const chance = dice(song.id + name);
	const { swing = 0, swingUnit = 0.5 } = song;
	const [push, lean] = [song.parts[name].push ?? 0, song.loose ?? 0.004];
	const straight = (at) => {
		const inPair = at % (2 * swingUnit);
		return Math.abs(inPair - swingUnit) < 1e-6 ? at + swing * swingUnit : at;
	};
	return notes
		.map((note) => ({
			...note,
			sec:
				(straight(note.at) * 60) / song.bpm +
				push +
				lean * (chance() - 0.5) * 2,
			long: (note.long * 60) / song.bpm,
			loud: Math.min(1, note.loud * (0.94 + 0.12 * chance())),
		}))
		.map((note) => ({ ...note, sec: Math.max(0, note.sec) }));
}

function render(song) {
	const arranged = arrange(song);
	for (const clash of clashes(song, arranged))
		console.warn(`${song.id}: ${clash}`);
	const seconds = (arranged.totalBeats * 60) / song.bpm;
	const scratchFolder = mkdtempSync(join(tmpdir(), "klipora-song-"));
	const scratch = join(scratchFolder, song.id);
	const chance = dice(song.id);
	const parts = Object.entries(song.parts).map(([name, part]) => ({
		...part,
		notes: timed(arranged.notes[name], song, name),
	}));
	const byHand = parts.filter(
		(part) => !(part.synth || part.samples || part.loop),
	);
	const recorded = playRecorded(byHand, seconds, scratch);
	const played = parts.map((part) => {
		const { notes } = part;
		const sides = part.synth
			? playSynth(notes, part.synth, seconds, chance)
			: part.samples
				? playSamples(notes, part.samples, seconds)
				: part.loop
					? playLoop(notes, part.loop, song.bpm, seconds)
					: recorded[byHand.indexOf(part)];
		return { mix: part, sides };
	});
	const kicks = parts.flatMap(({ notes }) =>
		notes.filter(({ drum }) => drum === "kick").map(({ sec }) => sec),
	);
	const mixed = mixParts(played, kicks, song.bpm, seconds);
	const path = `${shipped}/${song.id}.m4a`;
	master(mixed, path, scratch, { roomSec: song.roomSec, chance });
	rmSync(scratchFolder, { recursive: true });
	const { loudness, peak, range } = measured(path);
	const size = Math.round(readFileSync(path).length / 1024);
	console.log(
		`${song.id}: ${seconds.toFixed(1)} s, ${loudness} LUFS, peak ${peak} dB, range ${range} LU, ${size} kB`,
	);
}

mkdirSync(shipped, { recursive: true });
const wanted = process.argv.slice(2);
for (const song of songs)
	if (!wanted.length || wanted.includes(song.id)) render(song);
