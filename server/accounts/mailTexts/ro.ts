import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Conectează-te la Klipora",
	verifyEmail: "Bun venit la Klipora",
	resetPassword: "Noua ta parolă Klipora",
	code: "Scrie acest cod acolo unde ai cerut acest email:",
	link: "Sau deschide acolo acest link:",
	note: "Ambele funcționează o singură dată, timp de o oră. Nu spune nimănui codul. Dacă nu ai cerut acest email, ignoră-l.",
} satisfies MailTexts;
