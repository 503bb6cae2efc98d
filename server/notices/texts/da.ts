import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Din anmodning er klar!",
	jobFailed: "Din anmodning kunne ikke gøres færdig",
	friend: "En ven har skaffet dig {credits} credits",
	approved: "Din skabelon kan nu ses af alle",
	rejected: "Din skabelon blev ikke offentliggjort",
} satisfies NoticeTexts;
