import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Log masuk ke Klipora",
	verifyEmail: "Selamat datang ke Klipora",
	resetPassword: "Kata laluan Klipora baharu anda",
	code: "Taip kod ini di tempat anda meminta e-mel ini:",
	link: "Atau buka pautan ini di sana:",
	note: "Kedua-duanya boleh digunakan sekali, selama sejam. Jangan beritahu sesiapa kod ini. Jika anda tidak meminta e-mel ini, abaikan sahaja.",
} satisfies MailTexts;
