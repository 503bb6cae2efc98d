/*
 * Swedish texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * "den" belongs to the sentence, so {date} stands for the bare date, without that word.
 */
export default {
	trialEnds: "Din provperiod i Klipora slutar den {date}",
	week: "Därefter kostar ditt abonnemang {price} i veckan.",
	month: "Därefter kostar ditt abonnemang {price} i månaden.",
	year: "Därefter kostar ditt abonnemang {price} om året.",
	withoutMoney:
		"Ditt abonnemang fortsätter sedan. Den här servern tar inte betalt för det.",
	wayOut:
		"Om du inte vill det, säg upp innan dess. Du hittar ditt abonnemang i inställningarna:",
	credits: "{count} krediter",
	back: "Du kan stänga den här sidan och fortsätta i Klipora.",
} satisfies StoreTexts;
