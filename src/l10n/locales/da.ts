/*
 * Gives the Danish texts for "da", which a phone set to "da-DK" gets too, as only the language
 * part counts there. setAppLocale puts the whole object in place at once.
 */
import type { Translation } from "../translation.ts";

/**
 * Numbers go in without separators: maxFaces 10 gives "Du kan vælge maks. 10 ansigter". An
 * argument may also be a string, for a caller that has formatted the number itself.
 */
export default {
	clipTooShort: "Det valgte klip er kortere end {seconds} sekunder.",
	freeCreditsGranted:
		"{credits} gratis credits er på din konto. Brug dem på enhver premium-funktion i {appName}.",
	generatingImage: "Vi genererer dit billede, et øjeblik!",
	invalidEmail: "Ugyldig email",
	inviteFriendsToCommunity:
		"Inviter dine venner til at tilmelde sig {appName}-fællesskabet.",
	maxFacesSelectable: "Du kan vælge maks. {maxFaces} ansigter",
	orientation: "Rotation",
	rateAppQuestion: "Vil du bedømme din oplevelse med {appName}?",
	referralWelcomeReward:
		"Tillykke! Du har vundet {credits} credits for at installere {appName} via din vens link. Inviter dine venner for at tjene flere credits!",
	signUpRewardedBody:
		"Opret en gratis konto og tjen øjeblikkeligt {credits} kreditter — din velkomstbonus til ethvert AI-værktøj.",
	templateFillInterrupted:
		"Klipora blev lukket ned, mens du udfyldte skabelonen “{templateName} af {authorName}”.",
	trackingBodyWithApp:
		"Tillad sporing for at tilpasse din oplevelse og hjælpe os med at nå ud til flere med {appName}.",
	verificationLinkSent:
		"Vi sendte et bekræftelseslink til {email}. Tryk på det for at aktivere din konto.",
} satisfies Translation;
