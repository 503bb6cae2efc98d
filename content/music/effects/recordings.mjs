import { readFileSync } from "node:fs";
import { rate } from "../soundfont.mjs";

/** Debian's package "fluid-soundfont-gs" (MIT), which has noises that the other one lacks. */
const soundfont = "/usr/share/sounds/sf2/FluidR3_GS.sf2";

/** One recording out of the soundfont, at our rate. */
export function recording(name) {
	const bytes = readFileSync(soundfont);
	const chunk = (id) => bytes.indexOf(id) + 8;
	const [sounds, heads] = [chunk("smpl"), chunk("shdr")];
	for (let head = heads; head + 46 <= bytes.length; head += 46) {
		const [called] = bytes.toString("latin1", head, head + 20).split("\0");
		if (called !== name) continue;
		const [first, end] = [20, 24].map((at) => bytes.readUInt32LE(head + at));
		const step = bytes.readUInt32LE(head + 36) / rate;
		const valueAt = (n) =>
			n < end - first ? bytes.readInt16LE(sounds + 2 * (first + n)) / 32768 : 0;
		return Float32Array.from(
			{ length: Math.floor((end - first) / step) },
			(_, n) => {
				const [whole, rest] = [Math.floor(n * step), (n * step) % 1];
				return valueAt(whole) * (1 - rest) + valueAt(whole + 1) * rest;
			},
		);
	}
	throw new Error(`The soundfont has no ${name}`);
}
