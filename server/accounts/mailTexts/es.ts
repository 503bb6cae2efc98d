/*
 * Spanish wording for the account mails, in the informal form; `satisfies` makes a missing or
 * misspelt key fail the type check.
 */
import type { MailTexts } from "../accountMails.ts";

export default {
	signIn: "Inicia sesión en Klipora",
	verifyEmail: "Te damos la bienvenida a Klipora",
	resetPassword: "Tu nueva contraseña de Klipora",
	code: "Escribe este código donde pediste este correo:",
	link: "O abre allí este enlace:",
	note: "Ambos funcionan una sola vez, durante una hora. No le digas el código a nadie. Si no has pedido este correo, ignóralo.",
} satisfies MailTexts;
