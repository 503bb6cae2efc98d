/*
 * Hebrew sentences for the notices that phones get; {credits} stays in Latin letters amid
 * right-to-left text.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "הבקשה שלך מוכנה!",
	jobFailed: "לא הצלחנו להשלים את הבקשה שלך",
	friend: "חבר הביא לך {credits} קרדיטים",
	approved: "התבנית שלך פתוחה עכשיו לכולם",
	rejected: "התבנית שלך לא פורסמה",
} satisfies NoticeTexts;
