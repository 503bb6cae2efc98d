/*
 * Romanian texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * The credits are a label with the number after it, so the phrase fits any number.
 */
export default {
	trialEnds: "Perioada ta de probă Klipora se încheie pe {date}",
	week: "De atunci planul tău costă {price} pe săptămână.",
	month: "De atunci planul tău costă {price} pe lună.",
	year: "De atunci planul tău costă {price} pe an.",
	withoutMoney:
		"Apoi planul tău continuă. Acest server nu încasează nimic pentru el.",
	wayOut: "Dacă nu vrei asta, anulează înainte. Găsești planul în setări:",
	credits: "Credite: {count}",
	back: "Poți închide această pagină și poți continua în Klipora.",
} satisfies StoreTexts;
