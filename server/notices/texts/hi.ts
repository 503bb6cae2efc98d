/*
 * Hindi sentences for the notices that phones get, in the polite form with "आप" throughout.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "आपका अनुरोध पूरा हो गया!",
	jobFailed: "आपका अनुरोध पूरा नहीं हो सका",
	friend: "एक दोस्त से आपको {credits} क्रेडिट मिले",
	approved: "आपका टेम्पलेट अब सबको दिखता है",
	rejected: "आपका टेम्पलेट प्रकाशित नहीं हुआ",
} satisfies NoticeTexts;
