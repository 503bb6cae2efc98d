/*
 * Malay sentences for the notices that phones get, with "anda" where the Indonesian ones have
 * "-mu" or "kamu".
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Permintaan anda sudah siap!",
	jobFailed: "Permintaan anda tidak dapat disiapkan",
	friend: "Anda mendapat {credits} kredit berkat seorang rakan",
	approved: "Templat anda kini terbuka kepada semua",
	rejected: "Templat anda tidak diterbitkan",
} satisfies NoticeTexts;
