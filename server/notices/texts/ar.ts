import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "طلبك جاهز!",
	jobFailed: "تعذّر إكمال طلبك",
	friend: "جلب لك صديق {credits} من الرصيد",
	approved: "أصبح قالبك متاحًا للجميع",
	rejected: "لم يُنشر قالبك",
} satisfies NoticeTexts;
