/*
 * Hungarian texts about trials, plans and credits, found through the folder's glob by their
 * default export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * {date} stands after a colon, so it needs no ending that would depend on the date.
 */
export default {
	trialEnds: "A Klipora-próbaidőd ekkor ér véget: {date}",
	week: "Utána az előfizetésed ára heti {price}.",
	month: "Utána az előfizetésed ára havi {price}.",
	year: "Utána az előfizetésed ára évi {price}.",
	withoutMoney:
		"Az előfizetésed utána folytatódik. Ez a szerver nem kér érte pénzt.",
	wayOut:
		"Ha ezt nem szeretnéd, mondd le előtte. Az előfizetésedet a beállításokban találod:",
	credits: "{count} kredit",
	back: "Bezárhatod ezt az oldalt, és folytathatod a Kliporában.",
} satisfies StoreTexts;
