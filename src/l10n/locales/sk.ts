import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "Vybratý klip je kratší ako {seconds} sekúnd.",
	freeCreditsGranted:
		"{credits} kreditov zadarmo je na tvojom účte. Využi ich na akúkoľvek prémiovú funkciu v {appName}.",
	generatingImage: "Generujeme váš obrázok, chvíľku!",
	invalidEmail: "Neplatný email",
	inviteFriendsToCommunity:
		"Pozvite svojich priateľov, aby sa pridali ku komunite {appName}.",
	maxFacesSelectable: "Maximálny počet vybraných tvárí: {maxFaces}",
	rateAppQuestion: "Chceli by ste ohodnotiť svoju skúsenosť s {appName}?",
	referralWelcomeReward:
		"Gratulujeme! Získali ste {credits} kreditov za inštaláciu aplikácie {appName} prostredníctvom odkazu od vášho priateľa. Pozvite svojich priateľov a získajte viac kreditov!",
	signUpRewardedBody:
		"Vytvorte si bezplatný účet a okamžite získajte {credits} kreditov — váš uvítací bonus pre akýkoľvek nástroj AI.",
	templateFillInterrupted:
		"Klipora bol vypnutý, keď ste vypĺňali šablónu „{templateName} od {authorName}“.",
	trackingBodyWithApp:
		"Povoľte sledovanie pre personalizovaný zážitok a pomôžte nám dostať {appName} k ďalším ľuďom.",
	verificationLinkSent:
		"Poslali sme overovací odkaz na {email}. Ťukni naň na aktiváciu účtu.",
} satisfies Translation;
