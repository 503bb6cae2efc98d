/*
 * Czech sentences for the notices that phones get, in the polite form.
 */
import type { NoticeTexts } from "../noticeText.ts";

/**
 * After a colon, {credits} needs no matching noun ending.
 */
export default {
	jobDone: "Váš požadavek je hotový!",
	jobFailed: "Váš požadavek se nepodařilo dokončit",
	friend: "Kredity od přítele: {credits}",
	approved: "Vaši šablonu teď vidí všichni",
	rejected: "Vaše šablona nebyla zveřejněna",
} satisfies NoticeTexts;
