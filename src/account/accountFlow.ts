import { type LinkMode, linkModes } from "../../protocol/mailedLinks.ts";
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

/** Keeps what signing in is to bring, while the user is with another service. */
export function notePendingFlow(
	mode: AuthFlowMode,
	mail: LinkMode | "app" = "app",
): Promise<void> {
	return userPreferences.setStringPreference(pendingKey, `${mode}|${mail}`);
}

/** The same while they are in their mail, behind which phones close apps. */
export async function notePendingMail(
	mode: AuthFlowMode,
	mail: LinkMode,
	address: string,
): Promise<void> {
	await userPreferences.setStringPreference("magicLinkEmail", address);
	await userPreferences.setDateTimePreference("magicLinkSentAt", new Date());
	await notePendingFlow(mode, mail);
}

export function forgetPendingFlow(): void {
	if (userPreferences.getStringPreference(pendingKey))
		void userPreferences.removePreference(pendingKey);
}

const pendingParts = () =>
	(userPreferences.getStringPreference(pendingKey) ?? "").split("|");

/** In a flow of another device, a new account finds its gift all the same. */
export function pendingFlow(): AuthFlowMode {
	const [name] = pendingParts();
	return modes.find((mode) => mode === name) ?? modes[0];
}

const linkLifeMs = 3_600_000;

/** The mail that the user may still be reading, and where it went. */
export function pendingMail(): { mail: LinkMode; address: string } | undefined {
	const sentAt = userPreferences.getDateTimePreference("magicLinkSentAt");
	const isFresh = Date.now() - Number(sentAt ?? 0) < linkLifeMs;
	const address = userPreferences.getStringPreference("magicLinkEmail");
	const [, kind] = pendingParts();
	const mail = linkModes.find((mail) => mail === kind);
	return isFresh && address && mail ? { mail, address } : undefined;
}
