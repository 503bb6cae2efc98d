/*
 * French sentences for the notices that phones get, with "vous" and a space before the exclamation
 * mark.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Votre demande est prête !",
	jobFailed: "Votre demande n’a pas pu aboutir",
	friend: "Un ami vous a rapporté {credits} crédits",
	approved: "Votre modèle est maintenant visible par tous",
	rejected: "Votre modèle n’a pas été publié",
} satisfies NoticeTexts;
