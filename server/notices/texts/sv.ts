import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Din begäran är klar!",
	jobFailed: "Din begäran kunde inte slutföras",
	friend: "En vän har gett dig {credits} krediter",
	approved: "Din mall är nu synlig för alla",
	rejected: "Din mall publicerades inte",
} satisfies NoticeTexts;
