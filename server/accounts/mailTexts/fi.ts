/*
 * Finnish wording for the account mails; the app's name takes endings and joins other words here,
 * so it can't simply be swapped for another.
 */
import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Kirjaudu Kliporaan",
	verifyEmail: "Tervetuloa Kliporaan",
	resetPassword: "Uusi Klipora-salasanasi",
	code: "Kirjoita tämä koodi siellä, missä pyysit tätä viestiä:",
	link: "Tai avaa siellä tämä linkki:",
	note: "Kumpikin toimii kerran, tunnin ajan. Älä kerro koodia kenellekään. Jos et pyytänyt tätä viestiä, voit ohittaa sen.",
} satisfies MailTexts;
