/*
 * Slovak sentences for the notices that phones get, in the polite form.
 */
import type { NoticeTexts } from "../noticeText.ts";

/**
 * After a colon, {credits} needs no matching noun ending.
 */
export default {
	jobDone: "Vaša požiadavka je hotová!",
	jobFailed: "Vašu požiadavku sa nepodarilo dokončiť",
	friend: "Kredity od priateľa: {credits}",
	approved: "Vašu šablónu teraz vidia všetci",
	rejected: "Vaša šablóna nebola zverejnená",
} satisfies NoticeTexts;
