/*
 * Indonesian sentences for the notices that phones get, in the familiar form; "kredit" is the same
 * for any number.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Permintaanmu sudah selesai!",
	jobFailed: "Permintaanmu tidak dapat diselesaikan",
	friend: "Kamu dapat {credits} kredit berkat seorang teman",
	approved: "Templatmu kini terbuka untuk semua",
	rejected: "Templatmu tidak diterbitkan",
} satisfies NoticeTexts;
