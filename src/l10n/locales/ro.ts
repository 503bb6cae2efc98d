import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "Clipul selectat este mai scurt de {seconds} secunde.",
	folder: "Folder",
	freeCreditsGranted:
		"{credits} credite gratuite sunt în contul tău. Folosește-le pentru orice funcție premium din {appName}.",
	generatingImage: "Generăm imaginea ta, un moment!",
	hexagon: "Hexagon",
	invalidEmail: "Email invalid",
	inviteFriendsToCommunity:
		"Invită-ți prietenii să se alăture comunității {appName}.",
	maxFacesSelectable: "Poți selecta maximum {maxFaces} fețe",
	rateAppQuestion: "Vrei să notezi experiența ta cu {appName}?",
	referralWelcomeReward:
		"Felicitări! Ai câștigat {credits} credite pentru instalarea {appName} prin linkul prietenului tău. Invită-ți prietenii pentru a câștiga mai multe credite!",
	signUpRewardedBody:
		"Creează un cont gratuit și câștigă instantaneu {credits} credite — recompensa ta de bun venit pentru orice instrument AI.",
	templateFillInterrupted:
		"Klipora a fost închis în timp ce completați șablonul „{templateName} de {authorName}”.",
	trackingBodyWithApp:
		"Permite urmărirea pentru personalizarea experienței și pentru a ajuta {appName} să ajungă la mai mulți utilizatori.",
	verificationLinkSent:
		"Am trimis un link de verificare la {email}. Atinge-l pentru a-ți activa contul.",
} satisfies Translation;
