import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "Valitsemasi leike on alle {seconds} sekuntia.",
	freeCreditsGranted:
		"{credits} ilmaista krediittiä on tililläsi. Käytä niitä mihin tahansa premium-ominaisuuteen sovelluksessa {appName}.",
	generatingImage: "Luomme kuvaasi, hetki vain!",
	invalidEmail: "Virheellinen sähköposti",
	inviteFriendsToCommunity: "Kutsu ystäväsi liittymään {appName} -yhteisöön.",
	maxFacesSelectable: "Voit valita enintään {maxFaces} kasvoa",
	rateAppQuestion: "Haluaisitko arvioida kokemuksesi {appName}-sovelluksesta?",
	referralWelcomeReward:
		"Onneksi olkoon! Voitit {credits} krediittiä asennettuasi {appName}-sovelluksen ystäväsi linkin kautta. Kutsu ystäviäsi ja ansaitse lisää krediittejä!",
	signUpRewardedBody:
		"Luo ilmainen tili ja ansaitse heti {credits} krediittiä — tervetuliaislahjasi mihin tahansa tekoälytyökaluun.",
	templateFillInterrupted:
		"Klipora suljettiin, kun täytit mallia ”{templateName} by {authorName}”.",
	trackingBodyWithApp:
		"Salli seuranta, niin räätälöimme kokemuksesi ja autat meitä tavoittamaan lisää käyttäjiä {appName}.",
	verificationLinkSent:
		"Lähetimme vahvistuslinkin osoitteeseen {email}. Napauta sitä aktivoidaksesi tilisi.",
} satisfies Translation;
