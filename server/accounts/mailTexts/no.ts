import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Logg inn på Klipora",
	verifyEmail: "Velkommen til Klipora",
	resetPassword: "Ditt nye Klipora-passord",
	code: "Skriv denne koden der du ba om denne e-posten:",
	link: "Eller åpne denne lenken samme sted:",
	note: "Begge virker én gang, i én time. Ikke gi koden til noen. Hvis du ikke har bedt om denne e-posten, kan du se bort fra den.",
} satisfies MailTexts;
