import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Prijava u aplikaciju Klipora",
	verifyEmail: "Klipora ti želi dobrodošlicu",
	resetPassword: "Tvoja nova lozinka za aplikaciju Klipora",
	code: "Upiši ovaj kod tamo gdje je zatražena ova poruka:",
	link: "Ili tamo otvori ovu poveznicu:",
	note: "Oboje vrijedi jednom, sat vremena. Kod nikome ne govori. Ako ova poruka nije zatražena s tvoje strane, zanemari je.",
} satisfies MailTexts;
