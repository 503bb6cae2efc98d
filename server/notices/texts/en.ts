/*
 * English sentences for the notices that phones get.
 */
import type { NoticeTexts } from "../noticeText.ts";

/**
 * `satisfies` makes a missing or misspelt key a type error.
 */
export default {
	jobDone: "Your request is done!",
	jobFailed: "Your request couldn't be finished",
	friend: "A friend brought you {credits} credits",
	approved: "Your template is now public",
	rejected: "Your template was not published",
} satisfies NoticeTexts;
