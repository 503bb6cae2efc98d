import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Deine Anfrage ist fertig!",
	jobFailed: "Deine Anfrage konnte nicht fertiggestellt werden",
	friend: "Ein Freund hat dir {credits} Credits eingebracht",
	approved: "Deine Vorlage sehen jetzt alle",
	rejected: "Deine Vorlage wurde nicht veröffentlicht",
} satisfies NoticeTexts;
