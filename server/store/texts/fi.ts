/*
 * Finnish texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * {date} and {price} stand without case endings, so they are filled in as they come.
 */
export default {
	trialEnds: "Klipora-kokeilusi päättyy {date}",
	week: "Sen jälkeen tilauksesi maksaa {price} viikossa.",
	month: "Sen jälkeen tilauksesi maksaa {price} kuukaudessa.",
	year: "Sen jälkeen tilauksesi maksaa {price} vuodessa.",
	withoutMoney:
		"Tilauksesi jatkuu sen jälkeen. Tämä palvelin ei peri siitä maksua.",
	wayOut:
		"Jos et halua jatkaa, peruuta ennen sitä. Löydät tilauksesi asetuksista:",
	credits: "{count} krediittiä",
	back: "Voit sulkea tämän sivun ja jatkaa Kliporassa.",
} satisfies StoreTexts;
