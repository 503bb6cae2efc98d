import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Tvoja požiadavka je hotová!",
	jobFailed: "Tvoju požiadavku sa nepodarilo dokončiť",
	friend: "Kredity od priateľa: {credits}",
	approved: "Tvoju šablónu teraz vidia všetci",
	rejected: "Tvoja šablóna nebola zverejnená",
} satisfies NoticeTexts;
