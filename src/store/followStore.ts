import { welcomeGift } from "../account/accountFlow.ts";
import { followParameter } from "../account/appLink.ts";
import { afterSigningIn } from "../account/wayBack.ts";
import { currentAccount, isSignedIn } from "../backend/account/account.ts";
import { watchDocument } from "../backend/liveDocuments.ts";
import {
	configureRemoteConfig,
	remoteConfigConfigured,
} from "../backend/remoteConfig/remoteConfig.ts";
import { showRetryNotice } from "../ui/overlay/notices.ts";
import { processUi } from "../ui/process/processUi.ts";
import { takeBackLostPayments } from "./credits/openPayments.ts";
import { noteFriends } from "./friends/newFriends.ts";
import { noteCampaign } from "./paywall/campaign.ts";
import {
	type Placement,
	type ShowTour,
	setShowTour,
	showPaywall,
} from "./paywall/showPaywall.tsx";
import { forgetWish, notedWish } from "./paywall/wish.ts";
import { isSelling, notePlan } from "./plan/premium.ts";

let stops: (() => void)[] = [];

/** Learns at once of a plan that begins or ends elsewhere, and of friends who have come. */
export function followStore(showTour: ShowTour): void {
	setShowTour(showTour);
	const follow = () => {
		for (const stop of stops) stop();
		stops = [];
		if (!isSignedIn()) return;
		void takeBackLostPayments();
		if (isSelling())
			stops.push(watchDocument("plan", (plan) => void notePlan(plan)));
		if (welcomeGift()) stops.push(watchDocument("userCredit", noteFriends));
	};
	currentAccount.listen(follow);
	remoteConfigConfigured.listen(follow);
	follow();
	afterSigningIn(fulfilWish);
	for (const name of ["paywall", "onboarding"])
		followParameter(name, (placement) => {
			noteCampaign(placement);
			return offer(placement as Placement, "deeplink");
		});
}

/** Brings whoever had to leave the app for signing in back to what they were about to buy. */
async function fulfilWish(): Promise<void> {
	const wish = notedWish();
	await forgetWish();
	if (wish) await offer(wish.placement, wish.source, { wanted: wish.product });
}

async function offer(
	placement: Placement,
	source: string,
	options: { wanted?: string } = {},
): Promise<void> {
	const hasAnswer = await configureRemoteConfig();
	// A tour can be seen also where nothing is sold.
	if (isSelling() || (hasAnswer && !options.wanted))
		await processUi(() => showPaywall(placement, source, options));
	// Nobody knows whether anything is sold.
	else if (!hasAnswer) void showRetryNotice();
}
