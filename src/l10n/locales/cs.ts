/*
 * Gives the Czech texts for "cs", which the app fetches when that language is set. appStrings
 * looks up each key by itself, so one that is not here shows in English without touching the rest.
 */
import type { Translation } from "../translation.ts";

/**
 * A name in braces must be an argument of the English text: a misspelt {seconds} would find no
 * value and show as "undefined" in the middle of the sentence.
 */
export default {
	clipTooShort: "Vybraný klip je kratší než {seconds} sekund.",
	freeCreditsGranted:
		"{credits} kreditů zdarma je na tvém účtu. Využij je na jakoukoli prémiovou funkci v {appName}.",
	generatingImage: "Generujeme váš obrázek, vteřinku!",
	invalidEmail: "Neplatný e-mail",
	inviteFriendsToCommunity:
		"Pozvěte své přátele, aby se připojili ke komunitě {appName}.",
	maxFacesSelectable: "Maximální počet vybraných obličejů: {maxFaces}",
	rateAppQuestion: "Chcete ohodnotit svoji zkušenost s {appName}?",
	referralWelcomeReward:
		"Gratulujeme! Vyhráli jste {credits} kreditů za instalaci {appName} přes odkaz vašeho přítele. Pozvěte své přátele a získejte více kreditů!",
	signUpRewardedBody:
		"Vytvořte si bezplatný účet a okamžitě získejte {credits} kreditů — váš uvítací bonus pro jakýkoli nástroj AI.",
	templateFillInterrupted:
		"Klipora byl vypnut, když jste vyplňovali šablonu „{templateName} od {authorName}“.",
	trackingBodyWithApp:
		"Povolením sledování vám přizpůsobíme zážitek a pomůžete nám rozšířit {appName}.",
	verificationLinkSent:
		"Poslali jsme ověřovací odkaz na {email}. Klepni na něj pro aktivaci účtu.",
} satisfies Translation;
