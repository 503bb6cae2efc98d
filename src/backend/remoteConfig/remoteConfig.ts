import {
	type RemoteConfigKeyOf,
	type RemoteSwitch,
	remoteConfigDefaults,
	remoteConfigPath,
	serverFacts,
} from "../../../protocol/remoteConfig.ts";
import { isAgentModeActive } from "../../platform/log/agentMode.ts";
import { logError, logWarning } from "../../platform/log/appLog.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import {
	debugSettings,
	runtimeStore,
} from "../../platform/preferences/stores.ts";

type RemoteConfigValue = boolean | number | string;
type Values = Readonly<Record<string, unknown>>;

const fetchLimitMs = 60_000;
const firstPauseMs = 10_000;
const storedKey = "remoteConfig";

/** True once the server has answered in this run. */
export const remoteConfigConfigured = new ValueNotifier(false);

/**
 * Switches and numbers that the server can change without a new version. A
 * developer's own value comes first, then the server's last answer, then the
 * app's default. Reading never fails and never waits.
 */
export function remoteConfigBool(key: RemoteSwitch): boolean {
	return read(key, "bool", (value) => typeof value === "boolean") ?? false;
}

export function remoteConfigInt(
	key: RemoteConfigKeyOf<number>,
	whenAbsent = 0,
): number {
	return read(key, "int", Number.isInteger) ?? whenAbsent;
}

export function getRemoteConfigString(
	key: RemoteConfigKeyOf<string>,
	whenAbsent = "null",
): string {
	return (
		read(key, "string", (value) => typeof value === "string") ?? whenAbsent
	);
}

function read<T extends RemoteConfigValue>(
	key: string,
	type: string,
	fits: (value: unknown) => boolean,
): T | undefined {
	// Only for whoever develops the app: in released builds they would be anybody's.
	const override = import.meta.env.DEV
		? debugSettings.getMapPreference("remoteConfigOverrides")
		: undefined;
	if (fits(override?.[key])) return override?.[key] as T;
	// Agents try the app as it is made, with a server that works and sells as it does for all.
	const fetched =
		isAgentModeActive() && !Object.hasOwn(serverFacts, key)
			? undefined
			: runtimeStore.getMapPreference(storedKey);
	for (const values of [fetched, remoteConfigDefaults as Values]) {
		if (!values || !Object.hasOwn(values, key)) continue;
		if (fits(values[key])) return values[key] as T;
		logError(`RemoteConfig=> can't get ${type} for key: ${key}`);
	}
	return undefined;
}

/** Asks the server once more; its answer also serves later starts without a network. */
export async function configureRemoteConfig(): Promise<boolean> {
	try {
		const response = await fetch(remoteConfigPath, {
			cache: "no-cache",
			signal: AbortSignal.timeout(fetchLimitMs),
		});
		if (!response.ok) throw new Error(`The server answered ${response.status}`);
		await runtimeStore.setMapPreference(storedKey, await response.json());
		remoteConfigConfigured.value = true;
	} catch (error) {
		logWarning("RemoteConfig=> can't configure", error);
		remoteConfigConfigured.value = false;
	}
	return remoteConfigConfigured.value;
}

/**
 * Asks at the start, and again until there is an answer: what nobody knows of isn't offered.
 * Resolves after the first try.
 */
export async function followRemoteConfig(): Promise<void> {
	if (!(await configureRemoteConfig())) void askAgain(firstPauseMs);
}

async function askAgain(pauseMs: number): Promise<void> {
	await new Promise((done) => {
		// A busy server isn't asked by all at once.
		setTimeout(done, pauseMs * (1 + Math.random()));
		addEventListener("online", done, { once: true });
	});
	if (remoteConfigConfigured.value || (await configureRemoteConfig())) return;
	void askAgain(pauseMs * 2);
}
