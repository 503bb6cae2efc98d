/*
 * Turkish sentences for the notices that phones get; the noun after {credits} stays singular
 * whatever the number.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "İsteğin tamamlandı!",
	jobFailed: "İsteğin tamamlanamadı",
	friend: "Bir arkadaşın sana {credits} kredi kazandırdı",
	approved: "Şablonunu artık herkes görebiliyor",
	rejected: "Şablonun yayımlanmadı",
} satisfies NoticeTexts;
