import { beforeSignOut, deletedAccount } from "../backend/account/account.ts";
import { logWarning } from "../platform/log/appLog.ts";
import { userPreferences } from "../platform/preferences/stores.ts";

/** What the user has written to the makers, and has not arrived yet. */
export interface FeedbackDraft {
	/** By which the server knows it, however often it is sent. */
	id: string;
	message: string;
	email: string;
}

const key = "feedbackDraft";

export function keptDraft(): FeedbackDraft {
	const kept = userPreferences.getMapPreference(key) as
		| FeedbackDraft
		| undefined;
	return kept ?? { id: crypto.randomUUID(), message: "", email: "" };
}

export const keepDraft = (draft: FeedbackDraft): Promise<void> =>
	userPreferences.setMapPreference(key, { ...draft });

export const forgetDraft = (): Promise<void> =>
	userPreferences.removePreference(key);

// Whoever uses the phone next doesn't find somebody else's words and address.
beforeSignOut(forgetDraft);
deletedAccount.listen(() => {
	forgetDraft().catch((error) => logWarning("A draft stays", error));
});
