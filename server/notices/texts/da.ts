/*
 * Danish sentences for the notices that phones get; "det, du bad om" covers whatever was asked
 * for.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Det, du bad om, er klar!",
	jobFailed: "Det, du bad om, kunne ikke gøres færdigt",
	friend: "En ven har skaffet dig {credits} credits",
	approved: "Din skabelon kan nu ses af alle",
	rejected: "Din skabelon blev ikke offentliggjort",
} satisfies NoticeTexts;
