import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Zaloguj się do aplikacji Klipora",
	verifyEmail: "Witaj w aplikacji Klipora",
	resetPassword: "Twoje nowe hasło do aplikacji Klipora",
	code: "Wpisz ten kod tam, skąd pochodzi prośba o tę wiadomość:",
	link: "Albo otwórz tam ten link:",
	note: "Jedno i drugie działa raz, przez godzinę. Nikomu nie podawaj kodu. Jeśli to nie Ty prosisz o tę wiadomość, zignoruj ją.",
} satisfies MailTexts;
