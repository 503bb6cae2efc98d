import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "Seçtiğiniz klip {seconds} saniyeden kısa.",
	exclusiveOffer: "AYRICALIKLI TEKLİF",
	eyeliner: "Eyeliner",
	freeCreditsGranted:
		"{credits} ücretsiz kredi hesabında. Bunları {appName} içindeki herhangi bir premium özellikte kullan.",
	generatingImage: "Görseliniz oluşturuluyor, bir saniye!",
	invalidEmail: "Geçersiz e-posta",
	inviteFriendsToCommunity:
		"Arkadaşlarınızı {appName} topluluğuna katılmaya davet edin.",
	lasso: "Serbest Seçim",
	maxFacesSelectable: "En fazla {maxFaces} yüz seçebilirsiniz",
	proPlan: "Pro Plan",
	rateAppQuestion: "{appName} deneyimini puanlamak ister misin?",
	referralWelcomeReward:
		"Tebrikler! Arkadaşının bağlantısı üzerinden {appName} uygulamasını yükleyerek {credits} kredi kazandın. Daha fazla kredi kazanmak için arkadaşlarını davet et!",
	signUpRewardedBody:
		"Ücretsiz bir hesap oluştur ve anında {credits} kredi kazan — herhangi bir yapay zeka aracı için hoş geldin ödülün.",
	templateFillInterrupted:
		'Klipora, "{authorName}" tarafından hazırlanan "{templateName}" şablonunu doldururken kapatıldı.',
	trackingBodyWithApp:
		"Takip izni vererek deneyiminizi kişiselleştirebilir ve {appName}'in daha çok kişiye ulaşmasına yardımcı olabilirsiniz.",
	verificationLinkSent:
		"{email} adresine bir doğrulama bağlantısı gönderdik. Hesabını etkinleştirmek için ona dokun.",
} satisfies Translation;
