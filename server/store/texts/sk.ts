/*
 * Slovak texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * The credits are a label with the number after it, so the noun needn't follow the number.
 */
export default {
	trialEnds: "Vaša skúšobná doba v aplikácii Klipora sa končí {date}",
	week: "Potom vaše predplatné stojí {price} týždenne.",
	month: "Potom vaše predplatné stojí {price} mesačne.",
	year: "Potom vaše predplatné stojí {price} ročne.",
	withoutMoney:
		"Vaše predplatné potom pokračuje. Tento server zaň neberie peniaze.",
	wayOut:
		"Ak to nechcete, zrušte ho dovtedy. Svoje predplatné nájdete v nastaveniach:",
	credits: "Kredity: {count}",
	back: "Túto stránku môžete zavrieť a pokračovať v aplikácii Klipora.",
} satisfies StoreTexts;
