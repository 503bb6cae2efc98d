import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "Klippet du valgte er kortere enn {seconds} sekunder.",
	freeCreditsGranted:
		"{credits} gratis kreditter er på kontoen din. Bruk dem på alle premiumfunksjoner i {appName}.",
	generatingImage: "Vi genererer bildet ditt, et øyeblikk!",
	invalidEmail: "Ugyldig e-post",
	inviteFriendsToCommunity:
		"Inviter vennene dine til å bli med i {appName}-fellesskapet.",
	likesCount: "{likes} likes",
	maxFacesSelectable: "Maks {maxFaces} ansikt du kan velge",
	rateAppQuestion: "Vil du vurdere din opplevelse med {appName}?",
	referralWelcomeReward:
		"Gratulerer! Du vant {credits} kreditter for å installere {appName} via din venns lenke. Inviter vennene dine for å tjene flere kreditter!",
	send: "Send",
	signUpRewardedBody:
		"Opprett en gratis konto og tjen umiddelbart {credits} kreditter — din velkomstbelønning for ethvert AI-verktøy.",
	templateFillInterrupted:
		"Klipora ble slått av mens du fylte ut malen «{templateName} av {authorName}».",
	trackingBodyWithApp:
		"Tillat sporing for å tilpasse opplevelsen din og hjelpe oss å nå flere med {appName}.",
	verificationLinkSent:
		"Vi sendte en bekreftelseslenke til {email}. Trykk på den for å aktivere kontoen din.",
} satisfies Translation;
