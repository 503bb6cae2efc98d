/** One channel of sound as a WAV file: every sample stays at its time. */
export function waveFile(
	blocks: readonly Float32Array[],
	sampleRate: number,
): Blob {
	const pieces = blocks.map((block) =>
		Int16Array.from(block, (value) =>
			Math.round(32767 * Math.max(-1, Math.min(1, value))),
		),
	);
	const size = pieces.reduce((sum, piece) => sum + piece.byteLength, 0);
	const head = new DataView(new ArrayBuffer(44));
	const write = {
		text: (at: number, word: string) => {
			for (const [index, letter] of [...word].entries())
				head.setUint8(at + index, letter.charCodeAt(0));
		},
		long: (at: number, value: number) => head.setUint32(at, value, true),
		short: (at: number, value: number) => head.setUint16(at, value, true),
	};
	write.text(0, "RIFF");
	write.long(4, 36 + size);
	write.text(8, "WAVEfmt ");
	write.long(16, 16);
	write.short(20, 1);
	write.short(22, 1);
	write.long(24, sampleRate);
	write.long(28, 2 * sampleRate);
	write.short(32, 2);
	write.short(34, 16);
	write.text(36, "data");
	write.long(40, size);
	return new Blob([head, ...pieces], { type: "audio/wav" });
}
