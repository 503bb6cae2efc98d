import type { MailedLink } from "../../../protocol/mailedLinks.ts";
import type { SignInService } from "../../../protocol/remoteConfig.ts";
import { logInfo } from "../../platform/log/appLog.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { userPreferences } from "../../platform/preferences/stores.ts";
import { LoginRequiredError } from "./accountErrors.ts";
import { askAccounts as ask } from "./askAccounts.ts";

interface SignedInAccount {
	id: string;
	name: string;
	email: string;
	/** A guest: the account that every device has until somebody signs in. */
	isAnonymous: boolean;
	/** Whether the address is known to be theirs. */
	emailVerified: boolean;
	createdAt: Date;
	/** When this device signed in. */
	signedInAt: Date;
}

/** Whose account this device uses; nobody's until the server was asked. */
export const currentAccount = new ValueNotifier<SignedInAccount | undefined>(
	undefined,
);

/** The one that was deleted here last: nothing comes of what the server did for it. */
export const deletedAccount = new ValueNotifier<string | undefined>(undefined);

/** Whether the server has said so; until it can be asked, `seemsSignedIn` tells what is likely. */
export function isSignedIn(): boolean {
	return currentAccount.value?.isAnonymous === false;
}

const knownAddress = "accountEmail";

/** The address of the user's account; as long as the server can't be asked, what it said last. */
export function addressOfAccount(): string | undefined {
	const { isAnonymous, email } = currentAccount.value ?? {};
	if (email === undefined)
		return userPreferences.getStringPreference(knownAddress);
	return isAnonymous ? undefined : email;
}

/** Also while the server can't be asked: nobody shall sign in for the second time then. */
export const seemsSignedIn = (): boolean => addressOfAccount() !== undefined;

function rememberAddress(): void {
	const email = isSignedIn() ? currentAccount.value?.email : undefined;
	if (email === userPreferences.getStringPreference(knownAddress)) return;
	void userPreferences.setOrRemovePreference(knownAddress, email);
}

const otherTabs = new BroadcastChannel("account");
otherTabs.onmessage = () => void readAccount().catch(() => {});

async function readAccount(): Promise<void> {
	// The browser's own note of it outlives a session that another phone has ended.
	const answer = (await ask("get-session?disableCookieCache=true")) as {
		user: SignedInAccount;
		session?: { createdAt: string };
	} | null;
	const { id, name, email, isAnonymous, emailVerified } = answer?.user ?? {};
	const signedInAt = new Date(answer?.session?.createdAt ?? 0);
	const known = currentAccount.value;
	const isSame =
		id === known?.id &&
		emailVerified === known?.emailVerified &&
		// Whoever signs in again has proven who they are.
		(!known || Number(signedInAt) === Number(known.signedInAt));
	if (!isSame)
		currentAccount.value =
			id === undefined
				? undefined
				: {
						id,
						name: name ?? "",
						email: email ?? "",
						isAnonymous: Boolean(isAnonymous),
						emailVerified: Boolean(emailVerified),
						createdAt: new Date(answer?.user.createdAt ?? 0),
						signedInAt,
					};
	rememberAddress();
}

/** One change at a time, in all tabs: two at once would make two guests of one. */
function change(action: () => Promise<void>): Promise<void> {
	return navigator.locks.request("account", async () => {
		try {
			await action();
		} catch (error) {
			// This device shows nobody as signed in whom the server has forgotten.
			if (error instanceof LoginRequiredError) await readAccount();
			throw error;
		}
		await readAccount();
		otherTabs.postMessage("changed");
	});
}

/** Makes sure that the server knows whom it works for: the user, or a guest. */
export async function ensureSignedIn(): Promise<void> {
	if (currentAccount.value) return;
	clearTimeout(asking);
	try {
		await navigator.locks.request("account", async () => {
			await readAccount();
			if (currentAccount.value) return;
			await ask("sign-in/anonymous", {});
			await readAccount();
			logInfo("Signed in as a guest");
		});
	} catch (error) {
		// Nobody has answered, or too many ask from the same network: not all of them again at once.
		clearTimeout(asking);
		asking = setTimeout(
			() => ensureSignedIn().catch(() => {}),
			askAgainMs * (1 + Math.random()),
		);
		throw error;
	}
}

const askAgainMs = 5000;
let asking: ReturnType<typeof setTimeout> | undefined;

/** For a server that does not know this device any more: guests become other guests. */
export async function renewSignIn(): Promise<void> {
	let hadAccount = false;
	await change(async () => {
		// Whoever is just signing out, or deleting the account, misses none.
		hadAccount = isSignedIn();
	});
	if (hadAccount && !isSignedIn()) throw new LoginRequiredError();
	await ensureSignedIn();
}

/** Mails a link that signs in whoever opens it here. */
export async function sendSignInLink(email: string): Promise<void> {
	await ask("sign-in/magic-link", { email });
	logInfo("Sign-in link sent");
}

/** Asks what a mailed link is for, or the code beside it. Nothing is used up by that. */
export async function readMailedLink(code: string): Promise<MailedLink> {
	return (await ask("mailed-link", { code })) as MailedLink;
}

/** An account that is younger was made by signing in. */
export const newAccountMs = 5000;

/**
 * Signs in by what a mail has brought, and takes the guest's things along; who is signed
 * in stays so until it has worked. Tells whether this made the account.
 */
export async function signInByMail({
	mode,
	token = "",
}: MailedLink): Promise<boolean> {
	const query = new URLSearchParams({ token });
	let isNew = true;
	await change(async () => {
		if (mode === "verifyEmail")
			return void (await ask(`verify-email?${query}`));
		const { user, session } = (await ask(
			`magic-link/verify?${query}`,
		)) as Record<"user" | "session", { createdAt: string }>;
		isNew =
			Date.parse(session.createdAt) - Date.parse(user.createdAt) < newAccountMs;
	});
	await userPreferences.removePreference("magicLinkEmail");
	logInfo("Signed in by a mail");
	return isNew;
}

/**
 * Leaves for another service. It sends the user back by a link that tells how it went,
 * for a window of its own could not speak with a page that is kept apart from others.
 */
export async function signInWithService(service: SignInService): Promise<void> {
	const back = `/?from=${service}`;
	const { url } = (await ask("sign-in/social", {
		provider: service,
		callbackURL: back,
		newUserCallbackURL: `${back}&new=1`,
		errorCallbackURL: back,
	})) as { url: string };
	location.assign(url);
}

/** The service has signed the user in: this page and the others see that now. */
export async function noteReturnFromService(): Promise<void> {
	await change(async () => {});
	logInfo("Sign in with another service successful");
}

export async function signInWithEmailPassword(
	email: string,
	password: string,
): Promise<void> {
	const data = { email: email.trim(), password };
	await change(async () => void (await ask("sign-in/email", data)));
	logInfo("Email sign in successful");
}

/** Makes an account, which can be used once its address is confirmed by a mailed link. */
export async function signUpWithEmail(
	email: string,
	name: string,
	password: string,
): Promise<void> {
	const data = { email: email.trim(), name: name.trim(), password };
	await ask("sign-up/email", data);
}

/** Mails the link that proves the user's address once more. */
export async function sendVerificationEmail(): Promise<void> {
	const { email } = currentAccount.value ?? {};
	await ask("send-verification-email", { email });
}

export async function sendPasswordResetEmail(email: string): Promise<void> {
	await ask("request-password-reset", { email: email.trim() });
}

/** Signs out everywhere. Passwords are never altered: a blank at the end belongs to them. */
export async function confirmPasswordReset(
	token: string,
	newPassword: string,
): Promise<void> {
	const data = { token, newPassword };
	await change(async () => void (await ask("reset-password", data)));
	await userPreferences.removePreference("magicLinkEmail");
}

const lastDuties: (() => Promise<void>)[] = [];
const longestDutyMs = 5000;

/** Something that can be done for an account only as long as it is signed in here. */
export function beforeSignOut(duty: () => Promise<void>): void {
	lastDuties.push(duty);
}

export async function signOut(): Promise<void> {
	await Promise.race([
		Promise.allSettled(lastDuties.map((duty) => duty())),
		new Promise((done) => setTimeout(done, longestDutyMs)),
	]);
	await change(async () => void (await ask("sign-out", {})));
	logInfo("User signed out successfully");
}

/** Deletes the account and all that the server keeps for it. */
export async function deleteAccount(): Promise<void> {
	const id = currentAccount.value?.id;
	await change(async () => {
		await ask("delete-user", {});
		deletedAccount.value = id;
	});
	logInfo("User account deleted successfully");
}
