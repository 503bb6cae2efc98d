import { creditsFor, type JobRoute } from "../../protocol/jobs.ts";
import { welcomeGift } from "../account/accountFlow.ts";
import { balanceOf, readCredit } from "../account/credit.ts";
import { openSignInSheet } from "../account/SignUpPromptSheet.tsx";
import { ensureSignedIn, isSignedIn } from "../backend/account/account.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { userPreferences } from "../platform/preferences/stores.ts";
import { showErrorToast } from "../ui/overlay/toasts.ts";
import { passGate } from "./passGate.ts";
import { hasPremium, isSelling } from "./premium.ts";
import { isShownPrice } from "./shownPrices.ts";
import { showPaywall } from "./showPaywall.tsx";

const agreedKey = "agreedPrices";

/**
 * Makes sure that the server's work can be paid and that the user knows what it costs;
 * false when they don't want it after all. Whoever is short of credits finds a way to get
 * some here, and the tool that asks goes on as if nothing had been missing.
 */
export async function agreeToPrice(
	route: JobRoute,
	seconds?: number,
): Promise<boolean> {
	if (!welcomeGift()) return true;
	const price = creditsFor(route, seconds);
	return (await canPay(price, route)) && agree(route, price);
}

/** Whether the credits suffice, in the end. */
async function canPay(price: number, tool: string): Promise<boolean> {
	await ensureSignedIn();
	const credits = balanceOf(await readCredit());
	if (credits >= price) return true;
	// A new account brings some.
	if (!isSignedIn())
		return (
			(await openSignInSheet({ mode: "signUpFreeCredits" })) &&
			canPay(price, tool)
		);
	if (isSelling()) return (await passGate(tool, price)) && canPay(price, tool);
	void showErrorToast(appStrings.notEnoughCredits({ credits }));
	return false;
}

/** Asks once for each kind of work, and again only when it costs more than ever before. */
async function agree(route: JobRoute, price: number): Promise<boolean> {
	const agreed = userPreferences.getMapPreference(agreedKey)?.[route];
	if (isShownPrice(route, price) || Number(agreed) >= price) return true;
	const { askHowToPay } = await import("./QuotaChoice.tsx");
	const answer = await askHowToPay(price, !hasPremium());
	if (answer === "show_paywall") {
		// Who looks at the plans and wants none is back at the question.
		const { bought } = await showPaywall("plc_default", route);
		return bought || agree(route, price);
	}
	if (answer !== "use_quota") return false;
	await userPreferences.updateMapPreference(agreedKey, (prices) => ({
		...prices,
		[route]: price,
	}));
	return true;
}
