import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Вхід до Klipora",
	verifyEmail: "Ласкаво просимо до Klipora",
	resetPassword: "Ваш новий пароль для Klipora",
	code: "Введіть цей код там, де ви попросили надіслати цей лист:",
	link: "Або відкрийте там це посилання:",
	note: "І те, і те діє один раз упродовж години. Нікому не кажіть код. Якщо ви про нього не просили, просто не зважайте на цей лист.",
} satisfies MailTexts;
