import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "Odabrani isječak kraći je od {seconds} sekundi.",
	freeCreditsGranted:
		"{credits} besplatnih kredita je na tvom računu. Potroši ih na bilo koju premium značajku u {appName}.",
	generatingImage: "Generiramo vašu sliku, samo sekundu!",
	invalidEmail: "Neispravan email",
	inviteFriendsToCommunity:
		"Pozovite svoje prijatelje da se pridruže zajednici {appName}.",
	maxFacesSelectable: "Maksimalno {maxFaces} lica možeš odabrati",
	rateAppQuestion:
		"Želite li ocijeniti svoje iskustvo s aplikacijom {appName}?",
	referralWelcomeReward:
		"Čestitamo! Osvojili ste {credits} kredita za instaliranje {appName} putem linka vašeg prijatelja. Pozovite svoje prijatelje da zaradite više kredita!",
	signUpRewardedBody:
		"Kreirajte besplatan račun i odmah zaradite {credits} kredita — vaša nagrada dobrodošlice za bilo koji AI alat.",
	templateFillInterrupted:
		"Klipora je isključen dok ste popunjavali predložak „{templateName} od {authorName}”.",
	trackingBodyWithApp:
		"Omogući praćenje za personalizirano iskustvo i pomozi nam proširiti {appName}.",
	verificationLinkSent:
		"Poslali smo poveznicu za potvrdu na {email}. Dodirni je za aktivaciju računa.",
} satisfies Translation;
