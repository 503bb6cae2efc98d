/*
 * Arabic texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * Written from right to left; the placeholders keep their Latin names, or nothing fills them.
 */
export default {
	trialEnds: "تنتهي فترتك التجريبية في Klipora في {date}",
	week: "بعد ذلك تبلغ تكلفة اشتراكك {price} في الأسبوع.",
	month: "بعد ذلك تبلغ تكلفة اشتراكك {price} في الشهر.",
	year: "بعد ذلك تبلغ تكلفة اشتراكك {price} في السنة.",
	withoutMoney: "بعد ذلك يستمر اشتراكك. لا يأخذ هذا الخادم أي مال مقابله.",
	wayOut:
		"إذا كنت لا تريد ذلك، فألغِ الاشتراك قبل هذا الموعد. تجد اشتراكك في الإعدادات:",
	credits: "عدد الأرصدة: {count}",
	back: "يمكنك إغلاق هذه الصفحة والمتابعة في Klipora.",
} satisfies StoreTexts;
