import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Accedi a Klipora",
	verifyEmail: "Ti diamo il benvenuto su Klipora",
	resetPassword: "La tua nuova password di Klipora",
	code: "Scrivi questo codice dove hai richiesto questa email:",
	link: "Oppure apri lì questo link:",
	note: "Entrambi funzionano una sola volta, per un’ora. Non dire il codice a nessuno. Se non hai richiesto questa email, ignorala.",
} satisfies MailTexts;
