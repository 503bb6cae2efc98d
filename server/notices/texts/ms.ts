import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Permintaan anda sudah siap!",
	jobFailed: "Permintaan anda tidak dapat disiapkan",
	friend: "Seorang rakan membawa {credits} kredit untuk anda",
	approved: "Templat anda kini terbuka kepada semua",
	rejected: "Templat anda tidak diterbitkan",
} satisfies NoticeTexts;
