/*
 * French texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * They say "vous", and "le" already stands before {date}. French sets a space before the colon of
 * wayOut.
 */
export default {
	trialEnds: "Votre essai de Klipora se termine le {date}",
	week: "Ensuite, votre abonnement coûte {price} par semaine.",
	month: "Ensuite, votre abonnement coûte {price} par mois.",
	year: "Ensuite, votre abonnement coûte {price} par an.",
	withoutMoney:
		"Ensuite, votre abonnement continue. Ce serveur ne vous facture rien.",
	wayOut:
		"Si vous ne le souhaitez pas, résiliez avant. Vous trouverez votre abonnement dans les réglages :",
	credits: "{count} crédits",
	back: "Vous pouvez fermer cette page et continuer dans Klipora.",
} satisfies StoreTexts;
