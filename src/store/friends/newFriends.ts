import type { UserCredit } from "../../../protocol/credits.ts";
import { friendsTerms } from "../../account/accountFlow.ts";
import { readCredit } from "../../account/credit.ts";
import {
	currentAccount,
	ensureSignedIn,
} from "../../backend/account/account.ts";
import { appName } from "../../l10n/appName.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { runtimeStore } from "../../platform/preferences/stores.ts";
import { showMessageDialog } from "../../ui/overlay/questions.tsx";

const key = "referral:lastSeenReferralCount";

/** How many friends have used whose code. */
const known = new ValueNotifier({ account: "", friends: 0 });

/** Remembers how many there are now; those from before this device are no news. */
export async function noteFriends({
	referralCount: friends,
}: UserCredit): Promise<void> {
	const account = currentAccount.value?.id;
	if (!account) return;
	await runtimeStore
		.updateMapPreference(key, (seen) => ({ [account]: friends, ...seen }))
		// Where there is no room for it, none is told of as new.
		.catch(() => {});
	known.value = { account, friends };
}

/** Those that a notice has told of are no news any more. */
export async function noteToldOfFriends(): Promise<void> {
	await ensureSignedIn();
	const { referralCount } = await readCredit();
	const account = currentAccount.value?.id;
	if (account) await runtimeStore.setMapEntry(key, account, referralCount);
}

function countNew(): number {
	const { account, friends } = known.value;
	if (account !== currentAccount.value?.id) return 0;
	const seen = runtimeStore.getMapPreference(key)?.[account];
	return friends - Number(seen ?? friends);
}

/** Tells of friends who have used the user's code since the last time. */
export const newFriends = {
	isDue: () => countNew() > 0,
	news: known,
	async say(): Promise<void> {
		const friends = countNew();
		const { account, friends: seen } = known.value;
		await runtimeStore.setMapEntry(key, account, seen);
		const credits = friends * friendsTerms().creditsForInviting;
		await showMessageDialog({
			title: appStrings.creditsWon({ credits }),
			message: appStrings.referralFriendsInstalled({
				friends,
				appName,
				credits,
			}),
		});
	},
};
