import type { AiService } from "../../settings.ts";
import { soundRate } from "../openSound.ts";
import type { Word } from "./word.ts";

interface HeardWord {
	word: string;
	start: number;
	end: number;
}

/** What services answer; some tell the times of words with each sentence, some beside them. */
interface Transcription {
	text?: string;
	words?: HeardWord[];
	segments?: {
		text: string;
		start: number;
		end: number;
		words?: HeardWord[];
	}[];
}
