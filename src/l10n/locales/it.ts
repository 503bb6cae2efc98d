import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "La clip selezionata è più corta di {seconds} secondi.",
	followersCount: "{followers} follower",
	freeCreditsGranted:
		"{credits} crediti gratis sono nel tuo account. Usali per qualsiasi funzione premium di {appName}.",
	generatingImage: "Stiamo generando la tua immagine, un attimo!",
	invalidEmail: "Email non valida",
	inviteFriendsToCommunity:
		"Invita i tuoi amici a unirsi alla community di {appName}.",
	maxFacesSelectable: "Massimo {maxFaces} volti selezionabili",
	nostrils: "Narice",
	rateAppQuestion: "Ti va di valutare la tua esperienza con {appName}?",
	referralWelcomeReward:
		"Congratulazioni! Hai vinto {credits} crediti per aver installato {appName} tramite il link del tuo amico. Invita i tuoi amici per guadagnare più crediti!",
	signUpRewardedBody:
		"Crea un account gratuito e guadagna subito {credits} crediti — il tuo bonus di benvenuto per qualsiasi strumento AI.",
	templateFillInterrupted:
		"Klipora è stato chiuso mentre stavi compilando il modello „{templateName} di {authorName}”.",
	trackingBodyWithApp:
		"Consenti il tracciamento per personalizzare l’esperienza e aiutarci a far conoscere {appName} a più persone.",
	verificationLinkSent:
		"Abbiamo inviato un link di verifica a {email}. Toccalo per attivare il tuo account.",
} satisfies Translation;
