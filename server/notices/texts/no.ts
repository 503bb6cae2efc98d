import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Forespørselen din er ferdig!",
	jobFailed: "Forespørselen din kunne ikke fullføres",
	friend: "En venn har skaffet deg {credits} kreditter",
	approved: "Malen din er nå synlig for alle",
	rejected: "Malen din ble ikke publisert",
} satisfies NoticeTexts;
