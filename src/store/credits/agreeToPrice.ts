import type { JobRoute } from "../../../protocol/jobs.ts";
import { welcomeGift } from "../../account/accountFlow.ts";
import { balanceOf, readCredit } from "../../account/credit.ts";
import { openSignInSheet } from "../../account/SignUpPromptSheet.tsx";
import { ensureSignedIn, isSignedIn } from "../../backend/account/account.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { userPreferences } from "../../platform/preferences/stores.ts";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { showPaywall } from "../paywall/showPaywall.tsx";
import { hasPremium, isSelling } from "../plan/premium.ts";
import { jobPrice } from "./jobPrice.ts";
import { passGate } from "./passGate.ts";
import { isShownPrice } from "./shownPrices.ts";

const agreedKey = "agreedPrices";

/** The same as `agreeToPay`, for work of the server's; gives the price, which may be none. */
export async function agreeToPrice(
	route: JobRoute,
	seconds?: number,
): Promise<number | undefined> {
	const price = welcomeGift() && jobPrice(route, seconds);
	return !price || (await agreeToPay(route, price)) ? price : undefined;
}

/**
 * Makes sure that something can be paid and that the user knows what it costs; false when
 * they don't want it after all. Whoever is short of credits finds a way to get some here,
 * and the tool that asks goes on as if nothing had been missing.
 */
export async function agreeToPay(
	work: string,
	price: number,
): Promise<boolean> {
	await ensureSignedIn();
	for (let hasBought = false; ; hasBought = true) {
		const credits = balanceOf(await readCredit());
		// Nobody is asked whether they want what they have just bought credits for.
		if (credits >= price) return hasBought || agree(work, price);
		// A new account brings some.
		if (!isSignedIn()) {
			const hasAccount = await openSignInSheet({ mode: "signUpRewarded" });
			return hasAccount && agreeToPay(work, price);
		}
		if (!isSelling()) {
			void showErrorToast(appStrings.notEnoughCredits({ credits }));
			return false;
		}
		if (!(await passGate(work, price))) return false;
	}
}

/** Asks once for each kind of work, and again only when it costs more than ever before. */
async function agree(work: string, price: number): Promise<boolean> {
	const agreed = userPreferences.getMapPreference(agreedKey)?.[work];
	if (isShownPrice(work, price) || Number(agreed) >= price) return true;
	const { askHowToPay } = await import("./QuotaChoice.tsx");
	const answer = await askHowToPay(price, !hasPremium());
	if (answer === "show_paywall") {
		// Who looks at the plans and wants none is back at the question.
		const { bought } = await showPaywall("plc_default", work);
		return bought || agree(work, price);
	}
	if (answer !== "use_quota") return false;
	await userPreferences.setMapEntry(agreedKey, work, price);
	return true;
}
