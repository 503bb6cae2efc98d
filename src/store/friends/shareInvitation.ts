import type { UserCredit } from "../../../protocol/credits.ts";
import { appName } from "../../l10n/appName.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { showSuccessToast } from "../../ui/overlay/toasts.ts";

/** Whether somebody may come by the user's link soon. */
export const hasInvited = new ValueNotifier(false);

/** Hands the user's own link to a friend. Call it straight from a tap. */
export async function shareInvitation({ referralCode }: UserCredit) {
	const url = `${location.origin}/?referral=${referralCode}`;
	const device: Partial<Navigator> = navigator;
	if (device.share) await navigator.share({ title: appName, url });
	else {
		await navigator.clipboard.writeText(url);
		void showSuccessToast(appStrings.linkCopied);
	}
	hasInvited.value = true;
}
