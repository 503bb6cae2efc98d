import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "요청하신 작업이 완료되었습니다!",
	jobFailed: "요청하신 작업을 완료하지 못했습니다",
	friend: "친구 덕분에 {credits}크레딧을 받았습니다",
	approved: "템플릿이 모두에게 공개되었습니다",
	rejected: "템플릿이 게시되지 않았습니다",
} satisfies NoticeTexts;
