/*
 * Romanian sentences for the notices that phones get, in the familiar form.
 */
import type { NoticeTexts } from "../noticeText.ts";

/**
 * After a colon, {credits} does without the "de" that larger numbers need.
 */
export default {
	jobDone: "Solicitarea ta este gata!",
	jobFailed: "Solicitarea ta nu a putut fi finalizată",
	friend: "Credite de la un prieten: {credits}",
	approved: "Șablonul tău este acum vizibil pentru toți",
	rejected: "Șablonul tău nu a fost publicat",
} satisfies NoticeTexts;
