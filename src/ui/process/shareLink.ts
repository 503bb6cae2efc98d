import { appName } from "../../l10n/appName.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { showSuccessToast } from "../overlay/toasts.ts";

/** Hands an address to whom the user chooses; browsers that know nobody copy it. Call it straight from a tap. */
export async function shareLink(url: string): Promise<void> {
	const device: Partial<Navigator> = navigator;
	if (device.share) return navigator.share({ title: appName, url });
	await navigator.clipboard.writeText(url);
	void showSuccessToast(appStrings.linkCopied);
}
