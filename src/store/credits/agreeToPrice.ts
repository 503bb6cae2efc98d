import type { JobRoute } from "../../../protocol/jobs.ts";
import { welcomeGift } from "../../account/accountFlow.ts";
import { balanceOf, readCredit } from "../../account/credit.ts";
import { openSignInSheet } from "../../account/signIn.tsx";
import { ensureSignedIn, isSignedIn } from "../../backend/account/account.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { showPaywall } from "../paywall/showPaywall.tsx";
import { hasPremium, isSelling } from "../plan/premium.ts";
import { jobPrice } from "./jobPrice.ts";
import { noteGateEnd, passGate } from "./passGate.ts";
import { isShownPrice } from "./shownPrices.ts";

/** The same as `agreeToPay`, for work of the server's. */
export const agreeToPrice = (
	route: JobRoute,
	seconds?: number,
	seenPrice?: number,
): Promise<number | undefined> =>
	agreeToPay(route, () => welcomeGift() && jobPrice(route, seconds), seenPrice);

/**
 * Makes sure that something can be paid, and that the user has seen what it costs and wants
 * it; gives the price, which may be none, or nothing when they don't want it after all.
 * Whoever is short of credits finds a way to get some here, and the tool that asks goes on as
 * if nothing had been missing.
 */
export async function agreeToPay(
	work: string,
	/** A plan that begins meanwhile may change it. */
	priceNow: () => number | Promise<number>,
	/** What stood on the button that the user has tapped. */
	seenPrice = 0,
): Promise<number | undefined> {
	for (let seen = seenPrice; ; ) {
		const price = await priceNow();
		if (!price) return price;
		await ensureSignedIn();
		const credits = balanceOf(await readCredit());
		if (credits >= price) {
			if (seen >= price || isShownPrice(work, price)) return price;
			const { askHowToPay } = await import("./QuotaChoice.tsx");
			const answer = await askHowToPay(price, !hasPremium());
			if (answer === "use_quota") {
				noteGateEnd(work, "had_quota");
				seen = price;
			} else if (!answer) {
				noteGateEnd(work, "dismissed");
				return undefined;
			}
			// Whoever has a plan now, or wants none, is back at the question.
			else if ((await showPaywall("plc_default", work)).bought)
				noteGateEnd(work, "converted");
		} else if (!isSignedIn()) {
			// A new account brings some.
			if (!(await openSignInSheet({ mode: "signUpRewarded" })))
				return undefined;
		} else if (!isSelling()) {
			void showErrorToast(appStrings.notEnoughCredits({ credits }));
			return undefined;
		} else {
			if (!(await passGate(work, price))) return undefined;
			// Nobody is asked whether they want what they have just bought credits for.
			seen = price;
		}
	}
}
