/*
 * French wording for the account mails, with the formal "vous"; as French spelling asks, a space
 * stands before the colons of `code` and `link`.
 */
import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Se connecter à Klipora",
	verifyEmail: "Bienvenue sur Klipora",
	resetPassword: "Votre nouveau mot de passe Klipora",
	code: "Saisissez ce code là où vous avez demandé cet e-mail :",
	link: "Ou ouvrez-y ce lien :",
	note: "Les deux fonctionnent une seule fois, pendant une heure. Ne donnez ce code à personne. Si vous n’avez pas demandé cet e-mail, ignorez-le.",
} satisfies MailTexts;
