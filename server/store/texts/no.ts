/*
 * Norwegian texts about trials, plans and credits, found through the folder's glob by their
 * default export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * {date} follows the verb directly, without the "den" that the Danish and Swedish texts have.
 */
export default {
	trialEnds: "Prøveperioden din i Klipora slutter {date}",
	week: "Deretter koster abonnementet ditt {price} i uken.",
	month: "Deretter koster abonnementet ditt {price} i måneden.",
	year: "Deretter koster abonnementet ditt {price} i året.",
	withoutMoney:
		"Abonnementet ditt fortsetter deretter. Denne serveren tar ikke betalt for det.",
	wayOut:
		"Hvis du ikke ønsker det, si opp før det. Du finner abonnementet i innstillingene:",
	credits: "{count} kreditter",
	back: "Du kan lukke denne siden og fortsette i Klipora.",
} satisfies StoreTexts;
