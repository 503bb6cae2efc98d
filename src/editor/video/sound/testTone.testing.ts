/** A WAV file that hums, with a click at the start of each second. */
export function toneFile(seconds: number, hertz = 220): Blob {
	const rate = 44100;
	const samples = Int16Array.from({ length: seconds * rate }, (_, n) =>
		n % rate < 40
			? 24000
			: Math.round(6000 * Math.sin((2 * Math.PI * hertz * n) / rate)),
	);
	const head = new DataView(new ArrayBuffer(44));
	const text = (at: number, word: string) => {
		for (let n = 0; n < word.length; n++)
			head.setUint8(at + n, word.charCodeAt(n));
	};
	text(0, "RIFF");
	head.setUint32(4, 36 + samples.byteLength, true);
	text(8, "WAVEfmt ");
	head.setUint32(16, 16, true);
	head.setUint16(20, 1, true);
	head.setUint16(22, 1, true);
	head.setUint32(24, rate, true);
	head.setUint32(28, 2 * rate, true);
	head.setUint16(32, 2, true);
	head.setUint16(34, 16, true);
	text(36, "data");
	head.setUint32(40, samples.byteLength, true);
	return new Blob([head, samples]);
}
