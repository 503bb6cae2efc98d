import {
	currentAccount,
	ensureSignedIn,
} from "../../backend/account/account.ts";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import {
	getRemoteConfigString,
	remoteConfigConfigured,
} from "../../backend/remoteConfig/remoteConfig.ts";
import { appLanguage, appLocale } from "../../l10n/appLocale.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { userPreferences } from "../../platform/preferences/stores.ts";

const key = "notices";
/** Some browsers go on trying to reach their push service for ever. */
const longestMs = 15_000;

const serverKey = () => getRemoteConfigString("push_key", "");

/** Whether this browser can tell of news while the app is closed. On iPhones only apps on the home screen can. */
export const canNotify = (): boolean =>
	"PushManager" in window && "Notification" in window && serverKey() !== "";

/** What the user has answered; nothing as long as nobody has asked. */
export function wantsNotices(): boolean | undefined {
	const answer = userPreferences.getStringPreference(key);
	return answer === undefined ? undefined : answer === "yes";
}

/** Whether news are told of on this phone. */
export const isNotified = (): boolean =>
	wantsNotices() === true && Notification.permission === "granted";

const keepAnswer = (answer: "yes" | "no") =>
	userPreferences.setStringPreference(key, answer);

/**
 * Keeps the user's answer. Call it straight from a tap: the browser asks, too. Tells whether
 * it agrees; where the server can't be told, it fails and nothing is kept.
 */
export async function setNotices(wanted: boolean): Promise<boolean> {
	const isAllowed = !wanted || (await askBrowser()) === "granted";
	await keepAnswer(wanted && isAllowed ? "yes" : "no");
	try {
		await tellServer();
	} catch (error) {
		await keepAnswer("no");
		throw error;
	}
	return isAllowed;
}

async function askBrowser(): Promise<NotificationPermission> {
	logAnalyticsEvent("nd_notif_show");
	const result = await Notification.requestPermission();
	logAnalyticsEvent("notif_perm_done", { result });
	return result;
}

/** What the server knows of this phone, or is being told. */
let latest: { state: string; told: Promise<void> } | undefined;

function tellServer(): Promise<void> {
	if (!canNotify()) return Promise.resolve();
	const state = [
		isNotified(),
		currentAccount.value?.id,
		appLocale.value,
	].join();
	if (latest?.state === state) return latest.told;
	const before = latest?.told ?? Promise.resolve();
	const told = before
		.catch(() => {})
		.then(() => (isNotified() ? subscribe() : unsubscribe()));
	const telling = { state, told };
	latest = telling;
	told.catch((error) => {
		logWarning("The server knows nothing new of this phone's notices", error);
		// The next news tries again.
		if (latest === telling) latest = undefined;
	});
	return told;
}

/** Keeps the server's knowledge of this phone in step with the user's answer, account and language. */
export function followNotices(): void {
	const follow = () => {
		tellServer().catch(() => {});
	};
	for (const news of [
		currentAccount,
		remoteConfigConfigured,
		appLocale,
		userPreferences,
	])
		news.listen(follow);
	follow();
	document.addEventListener("visibilitychange", closeSeen);
	void closeSeen();
}

async function subscribe(): Promise<void> {
	const { pushManager } = await navigator.serviceWorker.ready;
	const applicationServerKey = serverKey();
	const known = await pushManager.getSubscription();
	const knownKey = known?.options.applicationServerKey;
	const isOurs = !knownKey || toText(knownKey) === applicationServerKey;
	// The server has begun anew.
	if (!isOurs) await known?.unsubscribe();
	const phone = await Promise.race([
		pushManager
			.subscribe({ userVisibleOnly: true, applicationServerKey })
			// Browsers call it an abortion, as if the user had changed their mind.
			.catch(() => undefined),
		new Promise<undefined>((late) => setTimeout(late, longestMs)),
	]);
	if (!phone) throw new Error("The browser's push service can't be reached");
	await ensureSignedIn();
	await callCloudFunction("push_subscribe", {
		endpoint: phone.endpoint,
		p256dh: toText(phone.getKey("p256dh")),
		auth: toText(phone.getKey("auth")),
		language: appLanguage(),
	});
}

async function unsubscribe(): Promise<void> {
	const registration = await navigator.serviceWorker.getRegistration();
	const phone = await registration?.pushManager.getSubscription();
	if (!phone) return;
	const { endpoint } = phone;
	await phone.unsubscribe();
	await callCloudFunction("push_unsubscribe", { endpoint });
}

/** As the server writes keys: base64 for addresses. */
const toText = (key: ArrayBuffer | null): string =>
	btoa(String.fromCharCode(...new Uint8Array(key ?? new ArrayBuffer())))
		.replaceAll("+", "-")
		.replaceAll("/", "_")
		.replaceAll("=", "");

/** Whoever looks at the app needs no notices any more. */
async function closeSeen(): Promise<void> {
	if (document.hidden) return;
	const registration = await navigator.serviceWorker?.getRegistration();
	for (const notice of (await registration?.getNotifications?.()) ?? [])
		notice.close();
}
