import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "הקליפ שבחרת קצר מ-{seconds} שניות.",
	freeCreditsGranted:
		"{credits} קרדיטים בחינם נמצאים בחשבונך. השתמש בהם בכל תכונת פרימיום ב-{appName}.",
	generatingImage: "מייצרים את התמונה שלך, רגע אחד!",
	invalidEmail: "אימייל לא חוקי",
	inviteFriendsToCommunity: "הזמן את חבריך להצטרף לקהילת {appName}.",
	maxFacesSelectable: "אפשר לבחור עד {maxFaces} פנים",
	rateAppQuestion: "רוצה לדרג את החוויה שלך ב-{appName}?",
	referralWelcomeReward:
		"מזל טוב! זכית ב-{credits} קרדיטים על התקנת {appName} דרך הקישור של חברך. הזמן את חבריך כדי לזכות בקרדיטים נוספים!",
	signUpRewardedBody:
		"צור חשבון חינם וקבל מיד {credits} קרדיטים — מתנת הפתיחה שלך לכל כלי AI.",
	templateFillInterrupted:
		"Klipora כבה בזמן שמילאת את התבנית „{templateName} מאת {authorName}”.",
	trackingBodyWithApp:
		"אפשר מעקב להתאמת החוויה האישית שלך ולעזור לנו להרחיב את {appName}.",
	verificationLinkSent:
		"שלחנו קישור אימות אל {email}. הקש עליו כדי להפעיל את החשבון שלך.",
} satisfies Translation;
