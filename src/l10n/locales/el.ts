/*
 * Gives the Greek texts for "el" to appStrings, which passes them through keepWordsWhole before
 * they are shown. English texts that stand in for a key not found here skip that step.
 */
import type { Translation } from "../translation.ts";

/**
 * The semicolon that ends rateAppQuestion is the Greek question mark, and howItWorks has no
 * accents because Greek capitals drop them. Arguments may change places within a sentence, but the
 * tests want each as often as in English.
 */
export default {
	clipTooShort:
		"Το κλιπ που επιλέξατε είναι μικρότερο από {seconds} δευτερόλεπτα.",
	freeCreditsGranted:
		"{credits} δωρεάν credits είναι στον λογαριασμό σου. Ξόδεψέ τα σε οποιαδήποτε premium λειτουργία στο {appName}.",
	generatingImage: "Δημιουργούμε την εικόνα σου, ένα δευτερόλεπτο!",
	howItWorks: "ΠΩΣ ΛΕΙΤΟΥΡΓΕΙ",
	invalidEmail: "Μη έγκυρο email",
	inviteFriendsToCommunity:
		"Προσκαλέστε τους φίλους σας να συμμετάσχουν στην κοινότητα {appName}.",
	maxFacesSelectable: "Μπορείτε να επιλέξετε έως {maxFaces} πρόσωπα",
	rateAppQuestion: "Θέλεις να αξιολογήσεις την εμπειρία σου στο {appName};",
	referralWelcomeReward:
		"Συγχαρητήρια! Κερδίσατε {credits} μονάδες επειδή εγκαταστήσατε το {appName} μέσω του συνδέσμου του φίλου σας. Προσκαλέστε τους φίλους σας για να κερδίσετε περισσότερες μονάδες!",
	signUpRewardedBody:
		"Δημιουργήστε έναν δωρεάν λογαριασμό και κερδίστε άμεσα {credits} πιστώσεις — το δώρο καλωσορίσματος σας για οποιοδήποτε εργαλείο AI.",
	templateFillInterrupted:
		"Το Klipora έκλεισε ενώ συμπληρώνατε το πρότυπο «{templateName} από {authorName}».",
	trackingBodyWithApp:
		"Επίτρεψε καταγραφή για να εξατομικεύσουμε την εμπειρία σου και να βοηθήσεις να φτάσουμε το {appName} σε περισσότερους.",
	verificationLinkSent:
		"Στείλαμε έναν σύνδεσμο επαλήθευσης στο {email}. Πάτησέ τον για να ενεργοποιήσεις τον λογαριασμό σου.",
} satisfies Translation;
