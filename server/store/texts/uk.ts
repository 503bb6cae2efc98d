/*
 * Ukrainian texts about trials, plans and credits, found through the folder's glob by their
 * default export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * The credits are a label, so the noun needn't follow the number.
 */
export default {
	trialEnds: "Ваш пробний період Klipora закінчується {date}",
	week: "Після цього ваша підписка коштує {price} на тиждень.",
	month: "Після цього ваша підписка коштує {price} на місяць.",
	year: "Після цього ваша підписка коштує {price} на рік.",
	withoutMoney:
		"Потім ваша підписка продовжиться. Цей сервер не бере за неї грошей.",
	wayOut:
		"Якщо ви цього не хочете, скасуйте її до цього дня. Підписку ви знайдете в налаштуваннях:",
	credits: "Кредити: {count}",
} satisfies StoreTexts;
