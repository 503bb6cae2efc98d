/*
 * Polish sentences for the notices that phones get, in the familiar form.
 */
import type { NoticeTexts } from "../noticeText.ts";

/**
 * After a colon, {credits} needs no noun ending that changes with the number.
 */
export default {
	jobDone: "Twoje zlecenie jest gotowe!",
	jobFailed: "Nie udało się dokończyć Twojego zlecenia",
	friend: "Kredyty od znajomego: {credits}",
	approved: "Twój szablon widzą teraz wszyscy",
	rejected: "Twój szablon nie został opublikowany",
} satisfies NoticeTexts;
