import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Вход в Klipora",
	verifyEmail: "Добро пожаловать в Klipora",
	resetPassword: "Ваш новый пароль для Klipora",
	code: "Введите этот код там, где вы запросили это письмо:",
	link: "Или откройте там эту ссылку:",
	note: "И то и другое действует один раз в течение часа. Никому не сообщайте код. Если вы не запрашивали это письмо, просто не обращайте на него внимания.",
} satisfies MailTexts;
