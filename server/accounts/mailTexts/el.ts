/*
 * Greek wording for the account mails; one noun serves for code and password, so `resetPassword`
 * needs its second word to tell them apart.
 */
import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Σύνδεση στο Klipora",
	verifyEmail: "Καλώς ήρθες στο Klipora",
	resetPassword: "Ο νέος σου κωδικός πρόσβασης στο Klipora",
	code: "Γράψε αυτόν τον κωδικό εκεί όπου ζήτησες αυτό το email:",
	link: "Ή άνοιξε εκεί αυτόν τον σύνδεσμο:",
	note: "Και τα δύο ισχύουν μία φορά, για μία ώρα. Μην πεις τον κωδικό σε κανέναν. Αν δεν ζήτησες αυτό το email, αγνόησέ το.",
} satisfies MailTexts;
