/*
 * Finnish sentences for the notices that phones get; the noun after {credits} is in the partitive.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Pyytämäsi on valmis!",
	jobFailed: "Pyytämääsi ei voitu tehdä valmiiksi",
	friend: "Ystävä toi sinulle {credits} krediittiä",
	approved: "Mallisi on nyt kaikkien nähtävillä",
	rejected: "Malliasi ei julkaistu",
} satisfies NoticeTexts;
