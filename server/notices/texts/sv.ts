/*
 * Swedish sentences for the notices that phones get; "det du bad om" covers whatever was asked
 * for.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Det du bad om är klart!",
	jobFailed: "Det du bad om kunde inte göras klart",
	friend: "En vän har gett dig {credits} krediter",
	approved: "Din mall är nu synlig för alla",
	rejected: "Din mall publicerades inte",
} satisfies NoticeTexts;
