/*
 * Japanese sentences for the notices that phones get, in the polite form, without spaces around
 * {credits}.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "リクエストが完了しました！",
	jobFailed: "リクエストを完了できませんでした",
	friend: "友達のおかげで{credits}クレジットを獲得しました",
	approved: "テンプレートが公開されました",
	rejected: "テンプレートは公開されませんでした",
} satisfies NoticeTexts;
