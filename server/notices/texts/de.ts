import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Deine Anfrage ist fertig!",
	jobFailed: "Deine Anfrage konnte nicht fertiggestellt werden",
	friend: "Von einem Freund bekommst du {credits} Credits",
	approved: "Deine Vorlage sehen jetzt alle",
	rejected: "Deine Vorlage wurde nicht veröffentlicht",
} satisfies NoticeTexts;
