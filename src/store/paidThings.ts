/*
 * Puts into words what an account holds: a Pro plan, then its credits. Either is left out when
 * there is none, so the list may be empty.
 */
import { welcomeGift } from "../account/accountFlow.ts";
import { balanceOf, readCredit } from "../account/credit.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { isSelling, knownPlan } from "./plan/premium.ts";

/** What somebody loses with their account, in words. */
export async function paidThings(): Promise<string[]> {
	const count = welcomeGift() ? balanceOf(await readCredit()) : 0;
	return [
		...(isSelling() && knownPlan() ? [appStrings.proPlan.trim()] : []),
		...(count ? [appStrings.creditsCount({ count })] : []),
	];
}
