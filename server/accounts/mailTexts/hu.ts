import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Bejelentkezés a Kliporába",
	verifyEmail: "Üdvözöl a Klipora",
	resetPassword: "Az új Klipora-jelszavad",
	code: "Írd be ezt a kódot ott, ahol ezt az e-mailt kérted:",
	link: "Vagy nyisd meg ott ezt a linket:",
	note: "Mindkettő egyszer használható, egy órán át. A kódot ne mondd el senkinek. Ha nem te kérted ezt az e-mailt, hagyd figyelmen kívül.",
} satisfies MailTexts;
