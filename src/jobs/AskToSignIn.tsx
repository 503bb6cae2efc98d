import { useEffect } from "react";
import { isSignedIn } from "../backend/account/account.ts";
import { LoginRequiredError } from "../backend/account/accountErrors.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { showErrorToast } from "../ui/overlay/toasts.ts";
import { handleProcessUiError } from "../ui/process/processUi.ts";
import { useValue } from "../ui/useNotifier.ts";
import type { Job } from "./job.ts";

export const askToSignIn = (): void =>
	void handleProcessUiError(new LoginRequiredError());

/** Asks for the account that a job belongs to, whenever another one is signed in. */
export function AskToSignIn({ job }: { job: Job }) {
	const stage = useValue(job.stage);
	useEffect(() => {
		if (stage !== "signedOut") return;
		// Who has chosen another account is told only.
		if (isSignedIn()) void showErrorToast(appStrings.sessionExpired);
		else askToSignIn();
	}, [stage]);
	return null;
}
