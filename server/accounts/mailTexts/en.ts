/*
 * English wording for the account mails; the hour in `note` has to agree with the 3600 seconds
 * that sign-in links last.
 */
import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Sign in to Klipora",
	verifyEmail: "Welcome to Klipora",
	resetPassword: "Your new Klipora password",
	code: "Type this code where you asked for this email:",
	link: "Or open this link there:",
	note: "Both work once, for one hour. Don't share the code with anyone. If you didn't ask for this email, ignore it.",
} satisfies MailTexts;
