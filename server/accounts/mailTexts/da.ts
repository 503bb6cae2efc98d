/*
 * Danish wording for the account mails; `link` says "the same place", which is only understood
 * after `code` has named it.
 */
import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Log ind på Klipora",
	verifyEmail: "Velkommen til Klipora",
	resetPassword: "Din nye adgangskode til Klipora",
	code: "Skriv denne kode der, hvor du bad om mailen:",
	link: "Eller åbn dette link samme sted:",
	note: "Begge virker én gang inden for en time. Giv ikke koden til nogen. Har du ikke bedt om mailen, så se bort fra den.",
} satisfies MailTexts;
