import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Yêu cầu của bạn đã xong!",
	jobFailed: "Không thể hoàn thành yêu cầu của bạn",
	friend: "Một người bạn đã mang về cho bạn {credits} tín dụng",
	approved: "Mẫu của bạn nay đã mở cho mọi người",
	rejected: "Mẫu của bạn không được đăng",
} satisfies NoticeTexts;
