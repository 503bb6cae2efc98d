/*
 * Turkish texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * The word after {date} carries the case ending, so the date itself needs none.
 */
export default {
	trialEnds: "Klipora denemen {date} tarihinde bitiyor",
	week: "O tarihten sonra planının haftalık ücreti {price}.",
	month: "O tarihten sonra planının aylık ücreti {price}.",
	year: "O tarihten sonra planının yıllık ücreti {price}.",
	withoutMoney:
		"Sonrasında planın devam eder. Bu sunucu bunun için ücret almaz.",
	wayOut:
		"Bunu istemiyorsan daha önce iptal et. Planını ayarlarda bulabilirsin:",
	credits: "{count} kredi",
	back: "Bu sayfayı kapatıp Klipora’da devam edebilirsin.",
} satisfies StoreTexts;
