import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Prihlásenie do aplikácie Klipora",
	verifyEmail: "Vitajte v aplikácii Klipora",
	resetPassword: "Vaše nové heslo do aplikácie Klipora",
	code: "Opíšte tento kód tam, kde ste o tento e-mail požiadali:",
	link: "Alebo tam otvorte tento odkaz:",
	note: "Oboje funguje raz, počas jednej hodiny. Kód nikomu nehovorte. Ak ste o tento e-mail nežiadali, ignorujte ho.",
} satisfies MailTexts;
