import type { StoreTexts } from "../storeTexts.ts";

export default {
	trialEnds: "Your Klipora trial ends on {date}",
	week: "From then on your plan costs {price} a week.",
	month: "From then on your plan costs {price} a month.",
	year: "From then on your plan costs {price} a year.",
	withoutMoney: "Your plan then goes on. This server takes no money for it.",
	wayOut:
		"If you don't want that, cancel before then. You find your plan in the settings:",
	credits: "{count} credits",
	back: "You can close this page and go on in Klipora.",
} satisfies StoreTexts;
