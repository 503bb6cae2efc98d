import { execFileSync } from "node:child_process";
import { rate } from "./soundfont.mjs";
import { unpacked } from "./unpacked.mjs";

const known = new Map();

/** A recorded sound as left and right samples, changed by filters of FFmpeg if given. */
export function recorded(path, filters = "anull") {
	const key = `${path} ${filters}`;
	if (!known.has(key)) {
		const bytes = execFileSync(
			"ffmpeg",
			[
				...["-v", "error", "-i", path, "-af", filters],
				...["-f", "f32le", "-ac", "2", "-ar", `${rate}`, "-"],
			],
			{ maxBuffer: 1 << 30 },
		);
		const both = new Float32Array(new Uint8Array(bytes).buffer);
		const side = (n) => both.filter((_, index) => index % 2 === n);
		known.set(key, [side(0), side(1)]);
	}
	return known.get(key);
}

export const sample = (name, filters) =>
	recorded(
		`${unpacked("supersonic-scsynth-samples")}/samples/${name}.flac`,
		filters,
	);

/** Plays a kit of single recorded hits. */
export function playSamples(notes, kit, seconds) {
	const frames = Math.round(seconds * rate);
	const out = [new Float32Array(frames), new Float32Array(frames)];
	for (const { sec, drum, loud } of notes) {
		const hit = kit[drum];
		if (!hit) throw new Error(`This kit has no ${drum}`);
		const [name, gain = 1, filters] = [hit].flat();
		const sides = sample(name, filters);
		const first = Math.max(0, Math.round(sec * rate));
		for (const side of [0, 1]) {
			const count = Math.min(sides[side].length, frames - first);
			for (let n = 0; n < count; n++)
				out[side][first + n] += sides[side][n] * gain * loud ** 1.5;
		}
	}
	return out;
}

/** A recorded loop, stretched to a number of beats and repeated while its part plays. */
export function playLoop(notes, { name, beats, filters }, bpm, seconds) {
	const frames = Math.round(seconds * rate);
	const out = [new Float32Array(frames), new Float32Array(frames)];
	const [plain] = sample(name);
	const wanted = (beats * 60) / bpm;
	const tempo = plain.length / rate / wanted;
	const stretch = tempo === 1 ? "anull" : `atempo=${tempo}`;
	const sides = sample(name, filters ? `${stretch},${filters}` : stretch);
	const edge = 200;
	for (const { sec, long, loud } of notes) {
		const first = Math.round(sec * rate);
		const count = Math.min(Math.round(long * rate), frames - first);
		for (let n = 0; n < count; n++) {
			const inLoop = n % Math.round(wanted * rate);
			const fade = Math.min(1, n / edge, (count - n) / edge);
			for (const side of [0, 1])
				out[side][first + n] += (sides[side][inLoop] ?? 0) * fade * loud;
		}
	}
	return out;
}
