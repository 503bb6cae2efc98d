/*
 * German wording for the account mails, with the informal "du" throughout; a changed text should
 * keep to it, or the mail mixes two tones.
 */
import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Bei Klipora anmelden",
	verifyEmail: "Willkommen bei Klipora",
	resetPassword: "Dein neues Klipora-Passwort",
	code: "Gib diesen Code dort ein, wo du diese E-Mail angefordert hast:",
	link: "Oder öffne dort diesen Link:",
	note: "Beides funktioniert einmal, eine Stunde lang. Verrate den Code niemandem. Wenn du diese E-Mail nicht angefordert hast, ignoriere sie.",
} satisfies MailTexts;
