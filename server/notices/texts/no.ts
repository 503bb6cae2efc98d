/*
 * Norwegian sentences for the notices that phones get, in Bokmål; "det du ba om" covers whatever
 * was asked for.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Det du ba om, er klart!",
	jobFailed: "Det du ba om, kunne ikke gjøres ferdig",
	friend: "En venn har skaffet deg {credits} kreditter",
	approved: "Malen din er nå synlig for alle",
	rejected: "Malen din ble ikke publisert",
} satisfies NoticeTexts;
