/*
 * Hindi texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * The postposition follows {date} as a word of its own, so the date is filled in unchanged.
 */
export default {
	trialEnds: "आपका Klipora ट्रायल {date} को समाप्त होगा",
	week: "उसके बाद आपके प्लान की कीमत {price} प्रति सप्ताह है।",
	month: "उसके बाद आपके प्लान की कीमत {price} प्रति माह है।",
	year: "उसके बाद आपके प्लान की कीमत {price} प्रति वर्ष है।",
	withoutMoney:
		"उसके बाद आपका प्लान जारी रहता है। यह सर्वर इसके लिए कोई पैसा नहीं लेता।",
	wayOut: "अगर आप यह नहीं चाहते, तो उससे पहले रद्द करें। आपका प्लान सेटिंग में मिलेगा:",
	credits: "{count} क्रेडिट",
	back: "आप यह पेज बंद करके Klipora में आगे बढ़ सकते हैं।",
} satisfies StoreTexts;
