/*
 * Greek texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * They address one person informally. The article before {date} is part of the sentence, so the
 * date comes without one.
 */
export default {
	trialEnds: "Η δοκιμή σου στο Klipora λήγει στις {date}",
	week: "Από τότε η συνδρομή σου κοστίζει {price} την εβδομάδα.",
	month: "Από τότε η συνδρομή σου κοστίζει {price} τον μήνα.",
	year: "Από τότε η συνδρομή σου κοστίζει {price} τον χρόνο.",
	withoutMoney:
		"Μετά η συνδρομή σου συνεχίζεται. Αυτός ο διακομιστής δεν χρεώνει τίποτα.",
	wayOut:
		"Αν δεν το θέλεις, ακύρωσέ την πριν από τότε. Θα βρεις τη συνδρομή σου στις ρυθμίσεις:",
	credits: "{count} credits",
	back: "Μπορείς να κλείσεις αυτή τη σελίδα και να συνεχίσεις στο Klipora.",
} satisfies StoreTexts;
