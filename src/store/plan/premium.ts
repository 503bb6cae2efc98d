import type { Plan } from "../../../protocol/store.ts";
import { currentAccount, isSignedIn } from "../../backend/account/account.ts";
import { readDocument } from "../../backend/liveDocuments.ts";
import { remoteConfigBool } from "../../backend/remoteConfig/remoteConfig.ts";
import { debugOverride } from "../../platform/preferences/debugOverride.ts";
import { runtimeStore } from "../../platform/preferences/stores.ts";

/*
 * Whether somebody has Pro. The server says so, and what it said last holds until the end
 * of the time that is paid, also without a connection.
 */

const storedKey = "plan";

/** Whether this server sells anything. Where it doesn't, nobody ever hears of plans and prices. */
export const isSelling = () =>
	// Whoever develops the app wants to see what people without a plan see.
	remoteConfigBool("iapActive") || debugOverride("proOverride") === "false";

const isOpen = ({ until }: Plan) => Date.parse(until) > Date.now();

/**
 * The plan of whoever uses this device, as far as it is known. One that was not paid opens
 * nothing any more, but can still be paid or cancelled.
 */
export function knownPlan(): Plan | undefined {
	const { owner, plan } = runtimeStore.getMapPreference(storedKey) ?? {};
	const account = currentAccount.value;
	// As long as the server can't be asked, nobody else can have signed in.
	if (!plan || (account && account.id !== owner)) return undefined;
	const known = plan as Plan;
	return known.state !== "ending" || isOpen(known) ? known : undefined;
}

export function hasPremium(): boolean {
	const override = debugOverride("proOverride");
	if (override) return override === "true";
	const plan = knownPlan();
	return !isSelling() || (plan !== undefined && isOpen(plan));
}

/** Asks the server for the plan once more; tells whether there is one. */
export async function refreshPlan(): Promise<boolean> {
	if (isSignedIn()) await notePlan(await readDocument("plan"));
	return hasPremium();
}

/** Keeps what the server said of the plan of the account that is signed in. */
export async function notePlan(plan: Plan | null): Promise<void> {
	const owner = currentAccount.value?.id;
	const known = runtimeStore.getMapPreference(storedKey);
	if (JSON.stringify(known) === JSON.stringify({ owner, plan })) return;
	await runtimeStore.setMapPreference(storedKey, { owner, plan });
}
