import { remoteConfigInt } from "../backend/remoteConfig/remoteConfig.ts";
import { userPreferences } from "../platform/preferences/stores.ts";

/** What the user was promised for signing up, if anything. */
const modes = ["signUpFreeCredits", "signUpRewarded", "signIn"] as const;

export type AuthFlowMode = (typeof modes)[number];

const pendingKey = "signupPendingPlacement";

/** What a new account gets; 0 where the server's work costs nothing. */
export const welcomeGift = () => remoteConfigInt("signup_free_credits");

/** What both get when somebody uses a friend's code, and how many may use one. */
export const friendsTerms = () => ({
	creditsForInviting: remoteConfigInt("referralCreditsPerReferral"),
	creditsForInvited: remoteConfigInt("referralCreditsPerReferee"),
	most: remoteConfigInt("referralMaxRedemptions"),
});

/** Keeps where signing in was asked for, while the user is in their mail or with another service. */
export function notePendingFlow(mode: AuthFlowMode): Promise<void> {
	return userPreferences.setStringPreference(pendingKey, `${mode}|app`);
}

export function forgetPendingFlow(): void {
	if (userPreferences.getStringPreference(pendingKey))
		void userPreferences.removePreference(pendingKey);
}

/** In a flow of another device, a new account finds its gift all the same. */
export function pendingFlow(): AuthFlowMode {
	const [name] = (userPreferences.getStringPreference(pendingKey) ?? "").split(
		"|",
	);
	return modes.find((mode) => mode === name) ?? modes[0];
}

const linkLifeMs = 3_600_000;

/** Where a sign-in mail went that the user may still be reading. */
export function mailedAddress(): string | undefined {
	const sentAt = userPreferences.getDateTimePreference("magicLinkSentAt");
	const isFresh = Date.now() - Number(sentAt ?? 0) < linkLifeMs;
	if (!isFresh || !userPreferences.getStringPreference(pendingKey)) return;
	return userPreferences.getStringPreference("magicLinkEmail");
}
