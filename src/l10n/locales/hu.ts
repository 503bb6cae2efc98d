import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "A kiválasztott klip rövidebb, mint {seconds} másodperc.",
	freeCreditsGranted:
		"{credits} ingyenes kredit van a fiókodban. Költsd el bármelyik prémium funkcióra a(z) {appName} appban.",
	generatingImage: "Generáljuk a képedet, csak egy pillanat!",
	invalidEmail: "Érvénytelen e-mail",
	inviteFriendsToCommunity:
		"Hívd meg barátaidat, hogy csatlakozzanak az {appName} közösséghez.",
	maxFacesSelectable: "Legfeljebb {maxFaces} arc választható ki",
	rateAppQuestion: "Értékelnéd a(z) {appName} élményedet?",
	referralWelcomeReward:
		"Gratulálunk! Nyertél {credits} kreditet, mert telepítetted az {appName} alkalmazást a barátod linkjén keresztül. Hívd meg barátaidat, hogy még több kreditet szerezz!",
	signUpRewardedBody:
		"Hozz létre egy ingyenes fiókot és azonnal szerezz {credits} kreditet — ez a köszöntő jutalmad bármely AI eszközhöz.",
	templateFillInterrupted:
		"A Klipora leállt, miközben a(z) „{templateName}, szerző: {authorName}” sablont töltötted ki.",
	trackingBodyWithApp:
		"A követés engedélyezésével személyre szabott élményt nyújtunk, és segíthetsz, hogy a(z) {appName} még több emberhez eljusson.",
	verificationLinkSent:
		"Küldtünk egy megerősítő linket a következő címre: {email}. Koppints rá a fiók aktiválásához.",
} satisfies Translation;
