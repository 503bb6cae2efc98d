/*
 * Russian texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * They use the polite "вы". The credits are a label, so the noun needn't follow the number.
 */
export default {
	trialEnds: "Ваш пробный период в Klipora заканчивается {date}",
	week: "После этого ваша подписка стоит {price} в неделю.",
	month: "После этого ваша подписка стоит {price} в месяц.",
	year: "После этого ваша подписка стоит {price} в год.",
	withoutMoney:
		"Затем ваша подписка продолжится. Этот сервер не берёт за неё денег.",
	wayOut:
		"Если вы этого не хотите, отмените её до этого дня. Подписку вы найдёте в настройках:",
	credits: "Кредиты: {count}",
	back: "Можете закрыть эту страницу и продолжить в Klipora.",
} satisfies StoreTexts;
