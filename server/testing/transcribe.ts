/** What the words say that somebody is made to hear: one for each loud moment. */
const speech =
	"Well, this is a well-known place. We go there “every” summer!".split(" ");

const rate = 16_000;
const windowSec = 0.02;

/**
 * Answers like a speech model for a WAV file, as services do: with plain words beside the
 * text, or with words as they are written, in their sentences.
 */
export function transcribe(wav: Buffer, isInSentences: boolean): object {
	const starts: number[] = [];
	let isLoud = false;
	let quietSec = 1;
	const step = rate * windowSec * 2;
	for (let at = 44; at + step <= wav.length; at += step) {
		let peak = 0;
		for (let i = at; i < at + step; i += 2)
			peak = Math.max(peak, Math.abs(wav.readInt16LE(i)));
		isLoud = peak > 3000;
		if (isLoud && quietSec > 0.1) starts.push((at - 44) / 2 / rate);
		quietSec = isLoud ? 0 : quietSec + windowSec;
	}
	const said = starts.map((start, index) => ({
		start,
		end: start + 0.2,
		word: speech[index % speech.length] as string,
	}));
	const text = said.map(({ word }) => word).join(" ");
	const duration = (wav.length - 44) / 2 / rate;
	if (isInSentences) {
		const words = said.map((word) => ({ ...word, word: ` ${word.word}` }));
		return { text, segments: [{ text, start: 0, end: duration, words }] };
	}
	const words = said.flatMap(({ word, start, end }) =>
		word
			.split("-")
			.map((part) => ({ start, end, word: part.replace(/[^\p{L}]/gu, "") })),
	);
	return { text, words, segments: [{ text, start: 0, end: duration }] };
}
