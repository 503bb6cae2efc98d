import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Pyyntösi on valmis!",
	jobFailed: "Pyyntöäsi ei voitu viimeistellä",
	friend: "Ystävä toi sinulle {credits} krediittiä",
	approved: "Mallisi on nyt kaikkien nähtävillä",
	rejected: "Malliasi ei julkaistu",
} satisfies NoticeTexts;
