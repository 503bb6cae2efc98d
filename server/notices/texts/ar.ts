/*
 * Arabic sentences for the notices that phones get, keeping {credits} in Latin letters.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "طلبك جاهز!",
	jobFailed: "تعذّر إكمال طلبك",
	friend: "كسبت رصيدًا قدره {credits} بفضل صديق",
	approved: "أصبح قالبك متاحًا للجميع",
	rejected: "لم يُنشر قالبك",
} satisfies NoticeTexts;
