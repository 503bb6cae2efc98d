/*
 * Catalan wording for the account mails; the "hi" in `link` points back to the place named in
 * `code`, so that text must come first.
 */
import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Inicia la sessió a Klipora",
	verifyEmail: "Et donem la benvinguda a Klipora",
	resetPassword: "La teva nova contrasenya de Klipora",
	code: "Escriu aquest codi allà on has demanat aquest correu:",
	link: "O obre-hi aquest enllaç:",
	note: "Tots dos funcionen un sol cop, durant una hora. No diguis el codi a ningú. Si no has demanat aquest correu, ignora’l.",
} satisfies MailTexts;
