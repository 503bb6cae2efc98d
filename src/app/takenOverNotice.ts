import { appName } from "../l10n/appName.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { isStorageTakenOver } from "../platform/database.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { showTwoActionDialog } from "../ui/overlay/questions.tsx";

/** Tells the user once that this page can save nothing more, and what helps. */
export function watchForTakeover(): void {
	const tell = async () => {
		const agreed = await showTwoActionDialog({
			title: appStrings.takenOverTitle({ appName }),
			message: appStrings.takenOverHint,
			confirmLabel: appStrings.reload,
		});
		if (!agreed) return;
		// The closed dialog still takes its step back, which would end a loading that has begun.
		await layers.settled();
		location.reload();
	};
	isStorageTakenOver.listen(tell);
	if (isStorageTakenOver.value) void tell();
}
