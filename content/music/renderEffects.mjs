// Renders the short sounds named, or all: `node content/music/renderEffects.mjs ID…`.
import {
	mkdirSync,
	mkdtempSync,
	readFileSync,
	rmSync,
	writeFileSync,
} from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { effects } from "./effects/effects.mjs";
import { aac, ffmpeg, loudestMoment, loudnessOf, writeRaw } from "./mix.mjs";
import { rate } from "./soundfont.mjs";

const shipped = `${import.meta.dirname}/../shipped/assets/music`;
/** Short sounds stand out a little over the music. */
const wantedLoudness = -14;
/** What goes on all the time lies under it, and under what people say. */
const loudnessBeneath = -19;

/** Without the silence before the sound begins, so that it comes when it is wanted. */
function trimmed(sides) {
	const first = Math.min(
		...sides.map((side) => {
			const at = side.findIndex((value) => Math.abs(value) > 0.002);
			return at < 0 ? side.length : at;
		}),
	);
	return sides.map((side) => side.slice(Math.max(0, first - 60)));
}

const block = 1024;

/** Single peaks are rounded. */
function rounded(value) {
	const over = Math.abs(value) - 0.4;
	return over < 0
		? value
		: Math.sign(value) * (0.4 + 0.2 * Math.tanh(over / 0.2));
}

/** The blocks of an encoded sound, each with its head. */
function blocksOf(bytes) {
	const blocks = [];
	for (let at = 0; at < bytes.length; ) {
		const long = (bytes.readUInt32BE(at + 3) >>> 13) & 0x1fff;
		blocks.push(bytes.subarray(at, at + long));
		at += long;
	}
	return blocks;
}

/** Writes a ring as loud as it shall be. */
function writeRing(sides, path) {
	const gain = 10 ** ((loudnessBeneath - loudnessOf(sides)) / 20);
	const ring = sides.map((side) => side.map((value) => rounded(value * gain)));
	writeRaw(path, ring);
	return ring[0].length;
}

/** Rounds of a ring, which fade away in the end. */
function renderOngoing(sides, path, scratch) {
	const rounds = 4;
	const fadeSec = 3;
	const length = writeRing(sides, `${scratch}.raw`);
	const fadeAt = (rounds * length) / rate - fadeSec;
	ffmpeg(
		["-stream_loop", `${rounds - 1}`, "-f", "f32le", "-ar", `${rate}`],
		["-ac", "2", "-i", `${scratch}.raw`],
		["-af", `afade=d=0.2,afade=t=out:st=${fadeAt.toFixed(3)}:d=${fadeSec}`],
		[...aac, "-b:a", "96k", "-map_metadata", "-1"],
		["-movflags", "+faststart", path],
	);
}

/**
 * A ring stays one: it is encoded three times in a row, and the middle is taken, with the
 * block before it that players need to begin.
 */
function renderEndless(sides, path, scratch) {
	const length = writeRing(sides, `${scratch}.raw`);
	const stream = `${scratch}.aac`;
	ffmpeg(
		["-stream_loop", "2", "-f", "f32le", "-ar", `${rate}`, "-ac", "2"],
		["-i", `${scratch}.raw`, ...aac, "-b:a", "112k", stream],
	);
	const count = length / block;
	const middle = blocksOf(readFileSync(stream)).slice(count, 2 * count + 1);
	writeFileSync(stream, Buffer.concat(middle));
	ffmpeg(
		["-itsoffset", `${-block / rate}`, "-i", stream, "-c", "copy"],
		["-map_metadata", "-1", "-movflags", "+faststart", path],
	);
}

mkdirSync(shipped, { recursive: true });
const folder = mkdtempSync(join(tmpdir(), "klipora-effects-"));
const wanted = process.argv.slice(2);
for (const { id, make, isOngoing, isEndless } of effects) {
	if (wanted.length && !wanted.includes(id)) continue;
	const scratch = join(folder, id);
	if (isOngoing || isEndless) {
		const render = isOngoing ? renderOngoing : renderEndless;
		render(make(), `${shipped}/${id}.m4a`, scratch);
		continue;
	}
	const sides = trimmed(make());
	const gain = wantedLoudness - loudestMoment(sides);
	const seconds = sides[0].length / rate;
	const raw = `${scratch}.raw`;
	writeRaw(raw, sides);
	const fadeSec = Math.min(0.25, seconds / 6);
	const end = `afade=t=out:st=${(seconds - fadeSec).toFixed(3)}:d=${fadeSec.toFixed(3)}`;
	const limit =
		"aresample=176400,alimiter=limit=0.84:attack=2:release=60:level=0";
	ffmpeg(
		["-f", "f32le", "-ar", `${rate}`, "-ac", "2", "-i", raw],
		["-af", `highpass=f=30,volume=${gain}dB,${limit},aresample=${rate},${end}`],
		[...aac, "-b:a", "112k", "-map_metadata", "-1"],
		["-movflags", "+faststart", `${shipped}/${id}.m4a`],
	);
	console.log(`${id}: ${seconds.toFixed(2)} s, ${gain.toFixed(1)} dB`);
}
rmSync(folder, { recursive: true });
