/*
 * German sentences for the notices that phones get, with "du" throughout; a new one should not
 * switch to "Sie".
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Dein Auftrag ist fertig!",
	jobFailed: "Dein Auftrag konnte nicht erledigt werden",
	friend: "Ein Freund hat dir {credits} Credits eingebracht",
	approved: "Jetzt können alle deine Vorlage sehen",
	rejected: "Deine Vorlage wurde nicht veröffentlicht",
} satisfies NoticeTexts;
