import type { UserCredit } from "../../../protocol/credits.ts";
import { appName } from "../../l10n/appName.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { showSuccessToast } from "../../ui/overlay/toasts.ts";

/** Hands the user's own link to a friend. Call it straight from a tap. */
export async function shareInvitation({ referralCode }: UserCredit) {
	const url = `${location.origin}/?referral=${referralCode}`;
	const device: Partial<Navigator> = navigator;
	if (device.share) return navigator.share({ title: appName, url });
	await navigator.clipboard.writeText(url);
	void showSuccessToast(appStrings.linkCopied);
}
