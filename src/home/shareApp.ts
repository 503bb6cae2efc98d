import { processUi } from "../ui/process/processUi.ts";
import { shareLink } from "../ui/process/shareLink.ts";

/** Hands the app's address to whom the user chooses. Call it straight from a tap. */
export function shareApp(): void {
	void processUi(() => shareLink(location.origin));
}
