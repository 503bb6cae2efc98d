/*
 * Dutch sentences for the notices that phones get, with "je"; a new one should not switch to "u".
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Je opdracht is klaar!",
	jobFailed: "Je opdracht kon niet worden afgemaakt",
	friend: "Een vriend heeft je {credits} credits opgeleverd",
	approved: "Iedereen kan je sjabloon nu zien",
	rejected: "Je sjabloon is niet gepubliceerd",
} satisfies NoticeTexts;
