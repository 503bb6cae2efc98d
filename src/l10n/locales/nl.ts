import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "De geselecteerde clip is korter dan {seconds} seconden.",
	freeCreditsGranted:
		"{credits} gratis credits staan op je account. Gebruik ze voor elke premiumfunctie in {appName}.",
	generatingImage: "We genereren je afbeelding, een momentje!",
	home: "Home",
	invalidEmail: "Ongeldig e-mailadres",
	inviteFriendsToCommunity:
		"Nodig je vrienden uit om lid te worden van de {appName}-community.",
	maxFacesSelectable: "Maximaal {maxFaces} gezichten selecteren",
	rateAppQuestion: "Wil je je {appName}-ervaring beoordelen?",
	referralFriendsRedeem: "Ze melden zich aan & verzilveren",
	referralWelcomeReward:
		"Gefeliciteerd! Je hebt {credits} credits verdiend voor het installeren van {appName} via de link van je vriend. Nodig je vrienden uit om meer credits te verdienen!",
	signUpRewardedBody:
		"Maak een gratis account aan en verdien direct {credits} credits — jouw welkomstbonus voor elke AI-tool.",
	templateFillInterrupted:
		"Klipora is afgesloten terwijl je de sjabloon „{templateName} van {authorName}” invulde.",
	trackingBodyWithApp:
		"Sta tracking toe om jouw ervaring te personaliseren en om {appName} bij meer mensen bekend te maken.",
	verificationLinkSent:
		"We hebben een verificatielink naar {email} gestuurd. Tik erop om je account te activeren.",
} satisfies Translation;
