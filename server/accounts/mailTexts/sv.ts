import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Logga in på Klipora",
	verifyEmail: "Välkommen till Klipora",
	resetPassword: "Ditt nya lösenord till Klipora",
	code: "Skriv den här koden där du bad om mejlet:",
	link: "Eller öppna den här länken där:",
	note: "Båda fungerar en gång, under en timme. Ge inte koden till någon. Om du inte har bett om mejlet kan du strunta i det.",
} satisfies MailTexts;
