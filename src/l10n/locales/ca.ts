/*
 * Gives the Catalan texts that appStrings shows while the language is "ca". setAppLocale finds
 * them by the path "./locales/ca.ts" and takes the default export, so file name, language code and
 * kind of export belong together.
 */
import type { Translation } from "../translation.ts";

/**
 * Arguments are pasted in as they are: with credits 50, freeCreditsGranted begins "50 crèdits
 * gratuïts". An argument that occurs twice in a text is filled in both places.
 */
export default {
	clipTooShort: "El clip seleccionat és més curt de {seconds} segons.",
	eyeShadow: "Ombra d’ulls",
	freeCreditsGranted:
		"{credits} crèdits gratuïts són al teu compte. Gasta'ls en qualsevol funció premium de {appName}.",
	generatingImage: "Estem generant la teva imatge, un segon!",
	invalidEmail: "Correu electrònic no vàlid",
	inviteFriendsToCommunity:
		"Convida els teus amics a unir-se a la comunitat de {appName}.",
	maxFacesSelectable: "Pots seleccionar un màxim de {maxFaces} cares",
	rateAppQuestion: "T'agradaria valorar la teva experiència amb {appName}?",
	referralWelcomeReward:
		"Enhorabona! Has guanyat {credits} crèdits per instal·lar {appName} a través de l'enllaç del teu amic. Convida els teus amics per guanyar més crèdits!",
	signUpRewardedBody:
		"Crea un compte gratuït i guanya a l'instant {credits} crèdits — la teva recompensa de benvinguda per a qualsevol eina d'IA.",
	templateFillInterrupted:
		"Klipora es va tancar mentre emplenaves la plantilla „{templateName} de {authorName}”.",
	trackingBodyWithApp:
		"Permet el seguiment per personalitzar l'experiència i ajudar-nos a arribar a més usuaris amb {appName}.",
	verificationLinkSent:
		"Hem enviat un enllaç de verificació a {email}. Toca'l per activar el teu compte.",
} satisfies Translation;
