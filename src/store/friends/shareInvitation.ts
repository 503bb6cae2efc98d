import type { UserCredit } from "../../../protocol/credits.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { shareLink } from "../../ui/process/shareLink.ts";

/** Whether somebody may come by the user's link soon. */
export const hasInvited = new ValueNotifier(false);

/** Hands the user's own link to a friend. Call it straight from a tap. */
export async function shareInvitation({ referralCode }: UserCredit) {
	await shareLink(`${location.origin}/?referral=${referralCode}`);
	hasInvited.value = true;
}
