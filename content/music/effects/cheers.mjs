import { copyFileSync, existsSync, rmSync } from "node:fs";
import { unpackDebianPackages } from "../../debianPackages.mjs";
import { recorded } from "../samples.mjs";
import { rate } from "../soundfont.mjs";

/** Out of Debian's package "tuxmath-data": a small crowd that its makers gave to everybody. */
const file = `${import.meta.dirname}/../../../.cache/sounds/cheer.wav`;

/** [speed, when it begins, from where in the recording, loudness, left to right] */
const groups = [
	[1, 0, 0.15, 1, 0.45],
	[0.92, 0.12, 0.15, 0.8, 0.15],
	[1.09, 0.3, 0.15, 0.6, 0.85],
	[0.96, 1.1, 1.4, 0.9, 0.75],
	[0.88, 1.5, 1.4, 0.8, 0.25],
	[1.04, 2.2, 1.4, 0.7, 0.55],
];

/** A few groups make a large crowd. */
export function cheers(seconds = 5.5) {
	if (!existsSync(file)) {
		const folder = unpackDebianPackages(["tuxmath-data"]);
		copyFileSync(`${folder}/usr/share/tuxmath/sounds/cheer.wav`, file);
		rmSync(folder, { recursive: true });
	}
	const sides = [0, 1].map(() => new Float32Array(Math.round(seconds * rate)));
	for (const [speed, begins, from, loud, right] of groups) {
		const [group] = recorded(
			file,
			`atrim=start=${from},asetpts=PTS-STARTPTS,asetrate=${Math.round(22050 * speed)},aresample=${rate},treble=g=6:f=4500`,
		);
		const first = Math.round(begins * rate);
		for (const [side, out] of sides.entries()) {
			const gain = loud * Math.sqrt(side ? right : 1 - right);
			for (let n = 0; n < group.length && first + n < out.length; n++)
				out[first + n] += group[n] * gain * Math.min(1, n / (0.15 * rate));
		}
	}
	const fade = (n) => Math.min(1, (seconds - n / rate) / 1.6) ** 1.5;
	return sides.map((side) => side.map((value, n) => value * fade(n)));
}
