/*
 * English texts about trials, plans and credits, found through the folder's glob by their default
 * export.
 */
import type { StoreTexts } from "../storeTexts.ts";

/**
 * The text wayOut ends in a colon, so whatever is put after it completes it.
 */
export default {
	trialEnds: "Your Klipora trial ends on {date}",
	week: "From then on your plan costs {price} a week.",
	month: "From then on your plan costs {price} a month.",
	year: "From then on your plan costs {price} a year.",
	withoutMoney:
		"Your plan continues after that. This server doesn't charge for it.",
	wayOut:
		"If you don't want that, cancel before then. You'll find your plan in the settings:",
	credits: "{count} credits",
	back: "You can close this page and continue in Klipora.",
} satisfies StoreTexts;
