/*
 * Vietnamese sentences for the notices that phones get, with "bạn" for the reader and also for the
 * friend.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Yêu cầu của bạn đã xong!",
	jobFailed: "Không thể hoàn thành yêu cầu của bạn",
	friend: "Bạn nhận được {credits} tín dụng nhờ một người bạn",
	approved: "Mẫu của bạn nay đã mở cho mọi người",
	rejected: "Mẫu của bạn không được đăng",
} satisfies NoticeTexts;
