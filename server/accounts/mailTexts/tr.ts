import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Klipora’ya giriş yap",
	verifyEmail: "Klipora’ya hoş geldin",
	resetPassword: "Yeni Klipora şifren",
	code: "Bu kodu, bu e-postayı istediğin yere yaz:",
	link: "Ya da bu bağlantıyı orada aç:",
	note: "İkisi de bir saat içinde bir kez çalışır. Kodu kimseye söyleme. Bu e-postayı sen istemediysen dikkate alma.",
} satisfies MailTexts;
