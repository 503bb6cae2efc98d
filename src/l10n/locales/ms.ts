import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "Klip yang anda pilih lebih pendek daripada {seconds} saat.",
	freeCreditsGranted:
		"{credits} kredit percuma ada dalam akaun anda. Gunakannya untuk mana-mana ciri premium dalam {appName}.",
	generatingImage: "Kami sedang menjana imej anda, sebentar ya!",
	hue: "Hue",
	invalidEmail: "E-mel tidak sah",
	inviteFriendsToCommunity:
		"Jemput rakan anda untuk menyertai komuniti {appName}.",
	maxFacesSelectable: "Maksimum {maxFaces} wajah boleh dipilih",
	mood: "Mood",
	rateAppQuestion: "Ingin menilai pengalaman anda dengan {appName}?",
	referralWelcomeReward:
		"Tahniah! Anda memenangi {credits} kredit kerana memasang {appName} melalui pautan rakan anda. Jemput rakan anda untuk mendapatkan lebih banyak kredit!",
	retouch: "Retouch",
	signUpRewardedBody:
		"Cipta akaun percuma dan serta-merta peroleh {credits} kredit — ganjaran alu-aluan anda untuk mana-mana alat AI.",
	templateFillInterrupted:
		"Klipora ditutup semasa anda mengisi templat “{templateName} oleh {authorName}”.",
	trackingBodyWithApp:
		"Benarkan penjejakan untuk memperibadikan pengalaman anda dan bantu kami kembangkan {appName}.",
	verificationLinkSent:
		"Kami menghantar pautan pengesahan ke {email}. Ketik untuk mengaktifkan akaun anda.",
} satisfies Translation;
