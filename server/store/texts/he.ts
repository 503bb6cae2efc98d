/*
 * Hebrew texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * Written from right to left; a hyphen joins the preposition to {date}.
 */
export default {
	trialEnds: "תקופת הניסיון שלך ב-Klipora מסתיימת ב-{date}",
	week: "לאחר מכן המנוי שלך עולה {price} לשבוע.",
	month: "לאחר מכן המנוי שלך עולה {price} לחודש.",
	year: "לאחר מכן המנוי שלך עולה {price} לשנה.",
	withoutMoney: "לאחר מכן המנוי שלך נמשך. השרת הזה לא גובה עליו כסף.",
	wayOut: "אם זה לא מתאים לך, אפשר לבטל לפני כן. המנוי שלך נמצא בהגדרות:",
	credits: "{count} קרדיטים",
	back: "אפשר לסגור את הדף הזה ולהמשיך ב-Klipora.",
} satisfies StoreTexts;
