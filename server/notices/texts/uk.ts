/*
 * Ukrainian sentences for the notices that phones get, in the polite form.
 */
import type { NoticeTexts } from "../noticeText.ts";

/**
 * After a colon, {credits} needs no matching noun ending.
 */
export default {
	jobDone: "Ваш запит виконано!",
	jobFailed: "Не вдалося виконати ваш запит",
	friend: "Кредити від друга: {credits}",
	approved: "Ваш шаблон тепер бачать усі",
	rejected: "Ваш шаблон не опубліковано",
} satisfies NoticeTexts;
