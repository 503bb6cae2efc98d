/*
 * Korean sentences for the notices that phones get, all ending in the polite "요" style.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "요청하신 작업이 끝났어요!",
	jobFailed: "요청하신 작업을 끝내지 못했어요",
	friend: "친구 덕분에 {credits} 크레딧을 받았어요",
	approved: "템플릿이 모두에게 공개됐어요",
	rejected: "템플릿이 게시되지 않았어요",
} satisfies NoticeTexts;
