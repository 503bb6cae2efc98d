import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "Klippet du valde är kortare än {seconds} sekunder.",
	foundation: "Foundation",
	freeCreditsGranted:
		"{credits} gratis credits finns på ditt konto. Använd dem på vilken premiumfunktion som helst i {appName}.",
	generatingImage: "Vi genererar din bild, bara en sekund!",
	highlighter: "Highlight",
	invalidEmail: "Ogiltig e-post",
	inviteFriendsToCommunity:
		"Bjud in dina vänner att gå med i {appName}-communityn.",
	lasso: "Lasso",
	layout: "Layout",
	maxFacesSelectable: "Max {maxFaces} ansikten du kan välja",
	rateAppQuestion: "Vill du betygsätta din {appName}-upplevelse?",
	referralFriendsRedeem: "De registrerar sig & löser in",
	referralWelcomeReward:
		"Grattis! Du vann {credits} krediter för att ha installerat {appName} via din väns länk. Bjud in dina vänner för att tjäna fler krediter!",
	signUpRewardedBody:
		"Skapa ett gratis konto och få omedelbart {credits} krediter — din välkomstbelöning för alla AI-verktyg.",
	templateFillInterrupted:
		"Klipora stängdes av medan du fyllde i mallen ”{templateName} av {authorName}”.",
	trackingBodyWithApp:
		"Tillåt spårning för att anpassa din upplevelse och hjälpa oss nå fler med {appName}.",
	verificationLinkSent:
		"Vi skickade en verifieringslänk till {email}. Tryck på den för att aktivera ditt konto.",
} satisfies Translation;
