/*
 * Gives the German texts for "de". They take effect when setAppLocale puts this object in place of
 * the former language's; appStrings looks into it at each access, so a text read before that stays
 * in the old language.
 */
import type { Translation } from "../translation.ts";

/**
 * The English text decides whether a key is read as a string or called with arguments, so braces
 * added here to a text that has none in English would be shown as they stand. howItWorks carries
 * its capitals in the text itself.
 */
export default {
	blurFaces: "Gesicht verwischen",
	clipTooShort: "Der ausgewählte Clip ist kürzer als {seconds} Sekunden.",
	describeTemplate: "Beschreibung",
	enterTemplateName: "Vorlagenname",
	followersCount: "{followers} Follower",
	freeCreditsGranted:
		"{credits} Gratis-Credits sind auf deinem Konto. Nutze sie für jede Premium-Funktion in {appName}.",
	generatingImage: "Wir generieren dein Bild, einen Moment!",
	howItWorks: "SO FUNKTIONIERT'S",
	invalidEmail: "Ungültige E-Mail",
	inviteFriendsToCommunity:
		"Lade deine Freunde ein, der {appName}-Community beizutreten.",
	likesCount: "{likes} Likes",
	maxFacesSelectable: "Maximal {maxFaces} Gesichter auswählbar",
	rateAppQuestion: "Möchtest du deine {appName} Erfahrung bewerten?",
	referralFriendsRedeem: "Sie registrieren sich & lösen ein",
	referralWelcomeReward:
		"Herzlichen Glückwunsch! Du hast {credits} Credits erhalten, weil du {appName} über den Link deines Freundes installiert hast. Lade deine Freunde ein, um mehr Credits zu verdienen!",
	signUpRewardedBody:
		"Erstelle ein kostenloses Konto und erhalte sofort {credits} Credits — dein Willkommensgeschenk für jedes KI-Tool.",
	templateFillInterrupted:
		"Klipora wurde heruntergefahren, während du die Vorlage „{templateName} von {authorName}“ ausgefüllt hast.",
	trackingBodyWithApp:
		"Erlaube Tracking, um dein Erlebnis zu personalisieren und uns zu helfen, mehr Nutzer für {appName} zu erreichen.",
	verificationLinkSent:
		"Wir haben einen Bestätigungslink an {email} gesendet. Tippe darauf, um dein Konto zu aktivieren.",
} satisfies Translation;
