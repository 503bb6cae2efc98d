import type { UserCredit } from "../../protocol/credits.ts";
import { friendsTerms, welcomeGift } from "../account/accountFlow.ts";
import { currentAccount, isSignedIn } from "../backend/account/account.ts";
import { watchDocument } from "../backend/liveDocuments.ts";
import { remoteConfigConfigured } from "../backend/remoteConfig/remoteConfig.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { runtimeStore } from "../platform/preferences/stores.ts";
import { showMessageDialog } from "../ui/overlay/questions.tsx";
import { isSelling, notePlan } from "./premium.ts";

let stops: (() => void)[] = [];

/** Learns at once of a plan that begins or ends elsewhere, and of friends who have come. */
export function followStore(): void {
	const follow = () => {
		for (const stop of stops) stop();
		stops = [];
		if (!isSignedIn()) return;
		if (isSelling())
			stops.push(watchDocument("plan", (plan) => void notePlan(plan)));
		if (welcomeGift()) stops.push(watchDocument("userCredit", noteFriends));
	};
	currentAccount.listen(follow);
	remoteConfigConfigured.listen(follow);
	follow();
}

const friendsKey = "referral:lastSeenReferralCount";

/** Tells of friends who have used the code since the last time; not of those from before this device. */
async function noteFriends({ referralCount }: UserCredit): Promise<void> {
	const id = currentAccount.value?.id;
	if (!id) return;
	let seen: unknown;
	await runtimeStore.updateMapPreference(friendsKey, (counts) => {
		seen = counts[id];
		return { ...counts, [id]: referralCount };
	});
	const friends = referralCount - Number(seen ?? referralCount);
	if (friends <= 0) return;
	const credits = friends * friendsTerms().creditsForInviting;
	await showMessageDialog({
		title: appStrings.creditsWon({ credits }),
		message: appStrings.referralFriendsInstalled({
			friends,
			appName: "Klipora",
			credits,
		}),
	});
}
