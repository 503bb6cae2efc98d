// Renders the short sounds named, or all: `node content/music/renderEffects.mjs ID…`.
import { mkdirSync, mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { effects } from "./effects/effects.mjs";
import { aac, ffmpeg, loudestMoment, writeRaw } from "./mix.mjs";
import { rate } from "./soundfont.mjs";

const shipped = `${import.meta.dirname}/../shipped/assets/music`;
/** Short sounds stand out a little over the music. */
const wantedLoudness = -14;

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

mkdirSync(shipped, { recursive: true });
const folder = mkdtempSync(join(tmpdir(), "klipora-effects-"));
const wanted = process.argv.slice(2);
for (const { id, make } of effects) {
	if (wanted.length && !wanted.includes(id)) continue;
	const sides = trimmed(make());
	const gain = wantedLoudness - loudestMoment(sides);
	const seconds = sides[0].length / rate;
	const raw = join(folder, `${id}.raw`);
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
