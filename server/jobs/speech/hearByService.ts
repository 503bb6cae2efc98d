import { openAsBlob } from "node:fs";
import { jobStatus } from "../../../protocol/jobs.ts";
import {
	type Asking,
	askService,
	ServiceError,
} from "../service/askService.ts";
import type { Word } from "./word.ts";
import { type HeardWord, wordsIn } from "./wordsIn.ts";

/** What services answer: the words stand with their sentences, or beside them. */
interface Transcription {
	text?: string;
	words?: HeardWord[];
	segments?: Sentence[];
}

interface Sentence {
	text: string;
	start: number;
	end: number;
	words?: HeardWord[];
}

/** Has the operator's service write down what is said, in whatever language. */
export async function hearByService(
	/** A WAV file. */
	sound: string,
	job: Asking,
): Promise<Word[]> {
	const form = new FormData();
	form.set("file", await openAsBlob(sound, { type: "audio/wav" }), "sound.wav");
	form.set("model", job.service?.models.speech ?? "whisper-1");
	form.set("response_format", "verbose_json");
	form.append("timestamp_granularities[]", "word");
	form.append("timestamp_granularities[]", "segment");
	const response = await askService(job, "/v1/audio/transcriptions", form);
	const answer: Transcription | undefined = await response
		.json()
		.catch(() => undefined);
	if (typeof answer?.text !== "string" && !answer?.segments)
		throw new ServiceError(jobStatus.noResult, "No text came");
	const { words, segments = [] } = answer;
	if (words?.length)
		return wordsIn(
			answer.text ?? segments.map(({ text }) => text).join(" "),
			words,
		);
	return segments.flatMap((sentence) =>
		wordsIn(sentence.text, sentence.words ?? spread(sentence)),
	);
}

/** Where the times of words are missing, letters take as long as one another. */
function spread({ text, start, end }: Sentence): HeardWord[] {
	const pieces = text.trim().match(/\S+\s*/g) ?? [];
	const length = pieces.join("").length;
	let before = 0;
	return pieces.map((piece) => {
		const at = (letters: number) => start + ((end - start) * letters) / length;
		const from = at(before);
		before += piece.length;
		return { word: piece.trim(), start: from, end: at(before) };
	});
}
