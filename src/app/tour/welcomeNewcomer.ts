import { welcomeGift } from "../../account/accountFlow.ts";
import { openSignInSheet } from "../../account/signIn.tsx";
import { seemsSignedIn } from "../../backend/account/account.ts";
import { remoteConfigConfigured } from "../../backend/remoteConfig/remoteConfig.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { latestCampaign, noteCampaign } from "../../store/paywall/campaign.ts";
import {
	type Placement,
	showPaywall,
} from "../../store/paywall/showPaywall.tsx";
import { hasPremium } from "../../store/plan/premium.ts";
import { layers } from "../../ui/overlay/layerStack.ts";
import { type Choice, leadOn } from "./leadOn.ts";
import { showWalkthrough, tourOf } from "./showWalkthrough.tsx";

/** After their first tour: leads to what they chose there, past what is offered to newcomers. */
export async function welcomeNewcomer(
	placement: string,
	choice: Choice,
): Promise<void> {
	noteCampaign(placement);
	// Where nothing is sold, this is still the tap that ended the tour.
	if (!hasPremium()) await offerPlans(placement, "splash");
	else if (!choice && !remoteConfigConfigured.value)
		void offerPlansLater(placement);
	leadOn(choice);
}

/** Home's own button: the tour that somebody has begun with, and the plans after it. */
export async function showTourAgain(): Promise<void> {
	const placement = latestCampaign() ?? "plc_onboarding";
	await showWalkthrough(placement, {
		onEnd: async (choice) => {
			if (!hasPremium()) await offerPlans(placement, "home");
			leadOn(choice);
		},
	});
}

/** Whoever has left the tour before the server's answer came sees them once they rest at home. */
async function offerPlansLater(placement: string): Promise<void> {
	await new Promise<void>((resolve) => {
		const look = () => {
			if (!remoteConfigConfigured.value || layers.open.length) return;
			for (const stop of endings) stop();
			resolve();
		};
		const endings = [remoteConfigConfigured, layers].map((it) =>
			it.listen(look),
		);
		look();
	});
	if (!hasPremium()) await offerPlans(placement, "splash");
}

/** Nobody is kept from the editor by an offer that can't be shown. */
async function offerPlans(
	placement: string,
	source: "splash" | "home",
): Promise<void> {
	try {
		if (source === "splash")
			logAnalyticsEvent("onb_paywall_show", {
				placement,
				is_funnel: placement.startsWith("plc_fnl_") ? 1 : 0,
			});
		const { premium } = await showPaywall(placement as Placement, source, {
			seenTour: tourOf(placement),
		});
		if (source === "home" || premium || seemsSignedIn()) return;
		if (welcomeGift() > 0) await openSignInSheet({ mode: "signUpFreeCredits" });
	} catch (error) {
		logWarning("Onboarding walkthrough/popup failed", error);
	}
}
