/*
 * Danish texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * "den" belongs to the sentence, so {date} stands for the bare date, without that word.
 */
export default {
	trialEnds: "Din prøveperiode i Klipora slutter den {date}",
	week: "Derefter koster dit abonnement {price} om ugen.",
	month: "Derefter koster dit abonnement {price} om måneden.",
	year: "Derefter koster dit abonnement {price} om året.",
	withoutMoney:
		"Dit abonnement fortsætter derefter. Denne server tager ingen penge for det.",
	wayOut:
		"Hvis du ikke ønsker det, så opsig inden da. Du finder dit abonnement i indstillingerne:",
	credits: "{count} credits",
	back: "Du kan lukke denne side og fortsætte i Klipora.",
} satisfies StoreTexts;
