import { appStrings } from "../../l10n/appStrings.ts";
import { showTwoActionDialog } from "../../ui/overlay/questions.tsx";

/**
 * Browsers let a page share only right after a tap. Where a file took longer than that, its
 * user is asked for another one; false when they change their mind.
 */
export async function hasFreshTap(
	{ type }: File,
	confirmLabel: string,
): Promise<boolean> {
	if (navigator.userActivation?.isActive !== false) return true;
	const title = type.startsWith("video/")
		? appStrings.filmReady
		: appStrings.photoReady;
	return showTwoActionDialog({ title, confirmLabel });
}
