/*
 * Italian sentences for the notices that phones get, with "tu"; a new one should not switch to
 * "Lei".
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "La tua richiesta è pronta!",
	jobFailed: "Non è stato possibile completare la tua richiesta",
	friend: "Un amico ti ha portato {credits} crediti",
	approved: "Ora tutti possono vedere il tuo modello",
	rejected: "Il tuo modello non è stato pubblicato",
} satisfies NoticeTexts;
