import { welcomeGift } from "../../account/accountFlow.ts";
import { openSignInSheet } from "../../account/SignUpPromptSheet.tsx";
import { seemsSignedIn } from "../../backend/account/account.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import {
	type Placement,
	showPaywall,
} from "../../store/paywall/showPaywall.tsx";
import { hasPremium } from "../../store/plan/premium.ts";
import { type Choice, leadOn } from "./leadOn.ts";

/** After their first tour: leads to what they chose there, past what is offered to newcomers. */
export async function welcomeNewcomer(
	placement: string,
	choice: Choice,
): Promise<void> {
	// Where nothing is sold, this is still the tap that ended the tour.
	if (!hasPremium()) await offerPlans(placement);
	leadOn(choice);
}

/** Nobody is kept from the editor by an offer that can't be shown. */
async function offerPlans(placement: string): Promise<void> {
	try {
		logAnalyticsEvent("onb_paywall_show", {
			placement,
			is_funnel: placement.startsWith("plc_fnl_") ? 1 : 0,
		});
		const { premium } = await showPaywall(placement as Placement, "splash");
		if (!premium && !seemsSignedIn() && welcomeGift() > 0)
			await openSignInSheet({ mode: "signUpFreeCredits" });
	} catch (error) {
		logWarning("Onboarding walkthrough/popup failed", error);
	}
}
