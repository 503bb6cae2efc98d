import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "Wybrany klip jest krótszy niż {seconds} sekundy.",
	freeCreditsGranted:
		"{credits} darmowych kredytów jest na Twoim koncie. Wykorzystaj je na dowolną funkcję premium w {appName}.",
	generatingImage: "Generujemy Twój obraz, tylko chwilka!",
	invalidEmail: "Nieprawidłowy e-mail",
	inviteFriendsToCommunity:
		"Zaproś swoich znajomych do dołączenia do społeczności {appName}.",
	maxFacesSelectable: "Możesz wybrać maksymalnie {maxFaces} twarzy",
	rateAppQuestion: "Chcesz ocenić swoje doświadczenie z {appName}?",
	referralWelcomeReward:
		"Gratulacje! Wygrałeś {credits} kredytów za zainstalowanie {appName} za pomocą linku od znajomego. Zaproś znajomych, aby zdobyć więcej kredytów!",
	signUpRewardedBody:
		"Stwórz darmowe konto i od razu zdobądź {credits} kredytów — Twoja nagroda powitalna za każde narzędzie AI.",
	templateFillInterrupted:
		"Klipora został wyłączony, gdy wypełniałeś(aś) szablon „{templateName} autorstwa {authorName}”.",
	trackingBodyWithApp:
		"Zezwól na śledzenie, by dostosować aplikację do Ciebie i pomóc nam dotrzeć z {appName} do większej liczby osób.",
	verificationLinkSent:
		"Wysłaliśmy link weryfikacyjny na {email}. Dotknij go, aby aktywować konto.",
} satisfies Translation;
