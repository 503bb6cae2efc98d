import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Inloggen bij Klipora",
	verifyEmail: "Welkom bij Klipora",
	resetPassword: "Je nieuwe wachtwoord voor Klipora",
	code: "Typ deze code waar je om deze e-mail hebt gevraagd:",
	link: "Of open daar deze link:",
	note: "Beide werken één keer, een uur lang. Geef de code aan niemand. Heb je niet om deze e-mail gevraagd? Dan kun je hem negeren.",
} satisfies MailTexts;
