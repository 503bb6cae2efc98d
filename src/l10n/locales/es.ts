/*
 * Gives the Spanish texts for "es", whatever the country: a phone's "es-MX" leads here as well as
 * "es-ES".
 */
import type { Translation } from "../translation.ts";

/**
 * Spanish opens a question or exclamation where it begins, even within a sentence as in
 * generatingImage, so ¿ and ¡ are part of the texts. templateFillInterrupted has the app's name
 * written out: only templateName and authorName are filled in there, and passing an appName would
 * change nothing.
 */
export default {
	clipTooShort: "El clip que seleccionaste es más corto de {seconds} segundos.",
	frame: "Fotograma",
	freeCreditsGranted:
		"{credits} créditos gratis están en tu cuenta. Úsalos en cualquier función premium de {appName}.",
	generatingImage: "Estamos generando tu imagen, ¡un segundo!",
	invalidEmail: "Correo electrónico no válido",
	inviteFriendsToCommunity:
		"Invita a tus amigos a unirse a la comunidad de {appName}.",
	matte: "Mate",
	maxFacesSelectable: "Máximo {maxFaces} rostro que puedes seleccionar",
	rateAppQuestion: "¿Te gustaría valorar tu experiencia con {appName}?",
	referralWelcomeReward:
		"¡Felicidades! Ganaste {credits} créditos por instalar {appName} a través del enlace de tu amigo. ¡Invita a tus amigos para ganar más créditos!",
	regularCredits: "¡Consigue créditos regularmente!",
	signUpRewardedBody:
		"Crea una cuenta gratuita y gana instantáneamente {credits} créditos — tu recompensa de bienvenida para cualquier herramienta de IA.",
	templateFillInterrupted:
		"Klipora se cerró mientras rellenabas la plantilla “{templateName} de {authorName}”.",
	trackingBodyWithApp:
		"Permite el seguimiento para personalizar tu experiencia y ayudarnos a que más personas conozcan {appName}.",
	verificationLinkSent:
		"Enviamos un enlace de verificación a {email}. Tócalo para activar tu cuenta.",
} satisfies Translation;
