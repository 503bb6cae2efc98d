/*
 * German texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * They say "du" throughout; "am" before {date} calls for a day, not a span of time.
 */
export default {
	trialEnds: "Deine Klipora-Testphase endet am {date}",
	week: "Danach kostet dein Abo {price} pro Woche.",
	month: "Danach kostet dein Abo {price} im Monat.",
	year: "Danach kostet dein Abo {price} im Jahr.",
	withoutMoney:
		"Danach läuft dein Abo weiter. Dieser Server nimmt kein Geld dafür.",
	wayOut:
		"Wenn du das nicht möchtest, kündige vorher. Dein Abo findest du in den Einstellungen:",
	credits: "{count} Credits",
	back: "Du kannst diese Seite schließen und in Klipora weitermachen.",
} satisfies StoreTexts;
