import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Tvůj požadavek je hotový!",
	jobFailed: "Tvůj požadavek se nepodařilo dokončit",
	friend: "Kredity od přítele: {credits}",
	approved: "Tvou šablonu teď vidí všichni",
	rejected: "Tvá šablona nebyla zveřejněna",
} satisfies NoticeTexts;
