import type { Translation } from "../translation.ts";

export default {
	clipTooShort: "आपके द्वारा चुना गया क्लिप {seconds} सेकंड से छोटा है।",
	freeCreditsGranted:
		"{credits} मुफ़्त क्रेडिट आपके खाते में हैं। इन्हें {appName} की किसी भी प्रीमियम सुविधा पर खर्च करें।",
	generatingImage: "हम आपकी इमेज बना रहे हैं, बस एक सेकंड!",
	invalidEmail: "अमान्य ईमेल",
	inviteFriendsToCommunity:
		"अपने दोस्तों को {appName} समुदाय में शामिल होने के लिए आमंत्रित करें।",
	maxFacesSelectable: "आप अधिकतम {maxFaces} चेहरे चुन सकते हैं",
	poweredByMaker: "Brennolt द्वारा संचालित",
	rateAppQuestion: "क्या आप अपनी {appName} एप अनुभव को रेट करना चाहेंगे?",
	referralWelcomeReward:
		"बधाई हो! आपने अपने दोस्त के लिंक के माध्यम से {appName} इंस्टॉल करके {credits} क्रेडिट जीते हैं। ज़्यादा क्रेडिट पाने के लिए अपने दोस्तों को आमंत्रित करें!",
	signUpRewardedBody:
		"एक निःशुल्क खाता बनाएँ और तुरंत {credits} क्रेडिट कमाएँ — किसी भी AI टूल के लिए आपका स्वागत इनाम।",
	templateFillInterrupted:
		'Klipora बंद हो गया जब आप "{authorName}" द्वारा "{templateName}" टेम्पलेट भर रहे थे।',
	trackingBodyWithApp:
		"अनुभव को पर्सनलाइज करने और {appName} को और लोगों तक पहुँचाने के लिए ट्रैकिंग की अनुमति दें।",
	verificationLinkSent:
		"हमने {email} पर एक सत्यापन लिंक भेजा है। अपना खाता सक्रिय करने के लिए उस पर टैप करें।",
	warmth: "Warmth",
} satisfies Translation;
