import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Masuk ke Klipora",
	verifyEmail: "Selamat datang di Klipora",
	resetPassword: "Kata sandi Klipora barumu",
	code: "Ketik kode ini di tempat kamu meminta email ini:",
	link: "Atau buka tautan ini di sana:",
	note: "Keduanya berlaku sekali, selama satu jam. Jangan beri tahu siapa pun kodenya. Jika kamu tidak meminta email ini, abaikan saja.",
} satisfies MailTexts;
