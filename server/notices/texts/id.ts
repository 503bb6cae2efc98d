import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Permintaanmu sudah selesai!",
	jobFailed: "Permintaanmu tidak dapat diselesaikan",
	friend: "Seorang teman membawakanmu {credits} kredit",
	approved: "Templatmu kini terbuka untuk semua",
	rejected: "Templatmu tidak diterbitkan",
} satisfies NoticeTexts;
