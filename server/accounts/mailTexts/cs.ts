/*
 * Czech wording for the account mails, in the polite form; the word for "app" takes the case
 * endings, so the name itself stays unchanged.
 */
import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Přihlášení do aplikace Klipora",
	verifyEmail: "Vítejte v aplikaci Klipora",
	resetPassword: "Vaše nové heslo pro aplikaci Klipora",
	code: "Opište tento kód tam, kde jste o e-mail požádali:",
	link: "Nebo tam otevřete tento odkaz:",
	note: "Obojí funguje jednou, po dobu jedné hodiny. Kód nikomu neříkejte. Pokud jste o tento e-mail nežádali, ignorujte ho.",
} satisfies MailTexts;
