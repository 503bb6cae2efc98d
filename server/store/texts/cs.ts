/*
 * Czech texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * The credits are a label with the number after it, so the noun needn't follow the number.
 */
export default {
	trialEnds: "Vaše zkušební doba v aplikaci Klipora končí {date}",
	week: "Poté vaše předplatné stojí {price} týdně.",
	month: "Poté vaše předplatné stojí {price} měsíčně.",
	year: "Poté vaše předplatné stojí {price} ročně.",
	withoutMoney:
		"Vaše předplatné pak pokračuje. Tento server za ně nic neúčtuje.",
	wayOut:
		"Pokud to nechcete, zrušte ho do té doby. Své předplatné najdete v nastavení:",
	credits: "Kredity: {count}",
	back: "Tuto stránku můžete zavřít a pokračovat v aplikaci Klipora.",
} satisfies StoreTexts;
