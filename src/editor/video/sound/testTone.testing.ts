import { waveFile } from "../../../platform/recorder/waveFile.ts";

/** A WAV file that hums. */
export function toneFile(seconds: number, hertz = 220): Blob {
	const rate = 44100;
	const samples = Float32Array.from(
		{ length: seconds * rate },
		(_, n) => 0.2 * Math.sin((2 * Math.PI * hertz * n) / rate),
	);
	return waveFile([samples], rate);
}
