/*
 * Simplified Chinese sentences for the notices that phones get, with "模板" and "积分" for template
 * and credits.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "你的任务已完成！",
	jobFailed: "你的任务未能完成",
	friend: "好友为你带来了 {credits} 积分",
	approved: "你的模板现已向所有人公开",
	rejected: "你的模板未能发布",
} satisfies NoticeTexts;
