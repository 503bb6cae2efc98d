/*
 * Thai sentences for the notices that phones get, with spaces only around {credits}.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "คำขอของคุณเสร็จแล้ว!",
	jobFailed: "ทำตามคำขอของคุณไม่สำเร็จ",
	friend: "เพื่อนนำ {credits} เครดิตมาให้คุณ",
	approved: "ทุกคนเห็นเทมเพลตของคุณแล้ว",
	rejected: "เทมเพลตของคุณไม่ได้เผยแพร่",
} satisfies NoticeTexts;
