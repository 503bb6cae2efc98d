/*
 * Gives the Arabic texts that setAppLocale fetches for "ar" and appStrings reads by key. A key not
 * found here shows its English text, wrapped in direction marks because Arabic runs from right to
 * left.
 */
import type { Translation } from "../translation.ts";

/**
 * The names in braces are arguments, not words: they stay in Latin letters, spelt as in English,
 * wherever the Arabic sentence needs them.
 */
export default {
	clipTooShort: "المقطع الذي اخترته أقصر من {seconds} ثوانٍ.",
	freeCreditsGranted:
		"{credits} رصيد مجاني في حسابك. استخدمه في أي ميزة مميزة في {appName}.",
	generatingImage: "نحن ننشئ صورتك، لحظة من فضلك!",
	invalidEmail: "بريد إلكتروني غير صالح",
	inviteFriendsToCommunity: "ادعُ أصدقاءك للانضمام إلى مجتمع {appName}.",
	maxFacesSelectable: "الحد الأقصى لتحديد الوجوه: {maxFaces}",
	rateAppQuestion: "هل ترغب في تقييم تجربتك على {appName}؟",
	referralWelcomeReward:
		"تهانينا! لقد ربحت {credits} رصيد لتثبيت {appName} عبر رابط صديقك. ادعُ أصدقاءك لكسب المزيد من الأرصدة!",
	signUpRewardedBody:
		"أنشئ حسابًا مجانيًا واكسب {credits} رصيدًا فورًا — مكافأتك الترحيبية لأي أداة ذكاء اصطناعي.",
	templateFillInterrupted:
		'تم إغلاق Klipora أثناء قيامك بملء القالب "{templateName} بواسطة {authorName}".',
	trackingBodyWithApp:
		"اسمح بالتتبع لتخصيص تجربتك ولمساعدتنا في الوصول لعدد أكبر عبر {appName}.",
	verificationLinkSent: "أرسلنا رابط تحقق إلى {email}. انقر عليه لتفعيل حسابك.",
} satisfies Translation;
