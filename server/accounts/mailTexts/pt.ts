import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Entre no Klipora",
	verifyEmail: "Boas-vindas ao Klipora",
	resetPassword: "Sua nova senha do Klipora",
	code: "Digite este código onde você pediu este e-mail:",
	link: "Ou abra este link lá:",
	note: "Os dois funcionam uma vez, por uma hora. Não conte o código a ninguém. Se você não pediu este e-mail, ignore-o.",
} satisfies MailTexts;
