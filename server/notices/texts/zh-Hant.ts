/*
 * Traditional Chinese sentences for the notices that phones get, with words of their own, such as
 * "範本" and "點數".
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "你的要求已完成！",
	jobFailed: "你的要求未能完成",
	friend: "好友為你帶來了 {credits} 點數",
	approved: "你的範本現已向所有人公開",
	rejected: "你的範本未獲發布",
} satisfies NoticeTexts;
