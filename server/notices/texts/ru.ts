/*
 * Russian sentences for the notices that phones get, in the polite form.
 */
import type { NoticeTexts } from "../noticeText.ts";

/**
 * After a colon, {credits} needs no matching noun ending.
 */
export default {
	jobDone: "Ваш запрос выполнен!",
	jobFailed: "Не удалось выполнить ваш запрос",
	friend: "Кредиты от друга: {credits}",
	approved: "Ваш шаблон теперь видят все",
	rejected: "Ваш шаблон не опубликован",
} satisfies NoticeTexts;
