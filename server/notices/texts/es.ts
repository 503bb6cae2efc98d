/*
 * Spanish sentences for the notices that phones get, with "tú" and the opening exclamation mark.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "¡Tu solicitud está lista!",
	jobFailed: "No se ha podido completar tu solicitud",
	friend: "Un amigo te ha traído {credits} créditos",
	approved: "Ahora todos pueden ver tu plantilla",
	rejected: "Tu plantilla no se ha publicado",
} satisfies NoticeTexts;
