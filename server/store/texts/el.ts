import type { StoreTexts } from "../storeTexts.ts";

export default {
	trialEnds: "Η δοκιμή σας στο Klipora λήγει στις {date}",
	week: "Από τότε η συνδρομή σας κοστίζει {price} την εβδομάδα.",
	month: "Από τότε η συνδρομή σας κοστίζει {price} τον μήνα.",
	year: "Από τότε η συνδρομή σας κοστίζει {price} τον χρόνο.",
	withoutMoney:
		"Μετά η συνδρομή σας συνεχίζεται. Αυτός ο διακομιστής δεν χρεώνει τίποτα.",
	wayOut:
		"Αν δεν το θέλετε, ακυρώστε πριν από τότε. Θα βρείτε τη συνδρομή σας στις ρυθμίσεις:",
	credits: "{count} credits",
	back: "Μπορείτε να κλείσετε αυτή τη σελίδα και να συνεχίσετε στο Klipora.",
} satisfies StoreTexts;
