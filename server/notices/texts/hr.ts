/*
 * Croatian sentences for the notices that phones get, in the familiar form.
 */
import type { NoticeTexts } from "../noticeText.ts";

/**
 * After a colon, {credits} needs no matching noun ending.
 */
export default {
	jobDone: "Tvoj je zahtjev gotov!",
	jobFailed: "Tvoj zahtjev nije bilo moguće dovršiti",
	friend: "Krediti od prijatelja: {credits}",
	approved: "Tvoj predložak sada vide svi",
	rejected: "Tvoj predložak nije objavljen",
} satisfies NoticeTexts;
