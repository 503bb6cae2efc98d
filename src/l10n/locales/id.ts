import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "Klip yang Anda pilih lebih pendek dari {seconds} detik.",
	eyeShadow: "Eyeshadow",
	freeCreditsGranted:
		"{credits} kredit gratis ada di akunmu. Gunakan untuk fitur premium apa pun di {appName}.",
	generatingImage: "Kami sedang membuat gambar Anda, sebentar ya!",
	invalidEmail: "Email tidak valid",
	inviteFriendsToCommunity:
		"Undang teman Anda untuk bergabung dengan komunitas {appName}.",
	maxFacesSelectable: "Maksimal {maxFaces} wajah yang bisa dipilih",
	rateAppQuestion: "Ingin memberikan rating untuk pengalamanmu di {appName}?",
	referralWelcomeReward:
		"Selamat! Anda memenangkan {credits} kredit karena menginstal {appName} melalui tautan teman Anda. Undang teman Anda untuk mendapatkan lebih banyak kredit!",
	signUpRewardedBody:
		"Buat akun gratis dan langsung dapatkan {credits} kredit — hadiah selamat datang Anda untuk semua alat AI.",
	templateFillInterrupted:
		"Klipora ditutup saat Anda mengisi templat “{templateName} oleh {authorName}”.",
	trackingBodyWithApp:
		"Izinkan pelacakan agar pengalamanmu lebih personal dan bantu kami menjangkau lebih banyak orang dengan {appName}.",
	verificationLinkSent:
		"Kami mengirim tautan verifikasi ke {email}. Ketuk untuk mengaktifkan akunmu.",
} satisfies Translation;
