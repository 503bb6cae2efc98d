/*
 * Catalan sentences for the notices that phones get, on familiar terms with the reader ("teva",
 * not "seva").
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "La teva sol·licitud està a punt!",
	jobFailed: "No s’ha pogut acabar la teva sol·licitud",
	friend: "Un amic t’ha portat {credits} crèdits",
	approved: "Ara tothom pot veure la teva plantilla",
	rejected: "La teva plantilla no s’ha publicat",
} satisfies NoticeTexts;
