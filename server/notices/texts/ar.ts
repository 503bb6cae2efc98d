import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "طلبك جاهز!",
	jobFailed: "تعذّر إكمال طلبك",
	friend: "كسبت {credits} رصيد بفضل صديق",
	approved: "أصبح قالبك متاحًا للجميع",
	rejected: "لم يُنشر قالبك",
} satisfies NoticeTexts;
