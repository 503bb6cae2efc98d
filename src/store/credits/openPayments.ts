import { currentAccount } from "../../backend/account/account.ts";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { runtimeStore } from "../../platform/preferences/stores.ts";

const key = "openPayments";
const lockOf = (id: string) => `klipora-payment ${id}`;

/** What was paid for an edit that is about to be kept. */
export interface Payment {
	/** The edit is there: the credits are spent. */
	kept(): void;
	/** It can't be kept: they come back. */
	giveBack(): void;
}

/** Notes a payment that begins; when the app is closed before its end, it comes back. */
export async function openPayment(id: string): Promise<Payment> {
	const release = await new Promise<() => void>((held) => {
		void navigator.locks.request(
			lockOf(id),
			() => new Promise<void>((end) => held(end)),
		);
	});
	const payer = currentAccount.value?.id;
	await runtimeStore.setMapEntry(key, id, payer);
	return {
		kept: () => void forget(id).finally(release),
		giveBack: () => void takeBack(id, payer).finally(release),
	};
}

/** Takes back what was paid for edits that a closed app has never kept. */
export async function takeBackLostPayments(): Promise<void> {
	const payments = Object.entries(runtimeStore.getMapPreference(key) ?? {});
	for (const [id, payer] of payments)
		await navigator.locks.request(
			lockOf(id),
			{ ifAvailable: true },
			// Another tab may be about to keep its edit.
			async (lock) => lock && (await takeBack(id, payer)),
		);
}

/** Credits come back only to whoever has paid: until they are signed in again, it stays noted. */
async function takeBack(id: string, payer: unknown): Promise<void> {
	if (payer !== currentAccount.value?.id) return;
	try {
		await callCloudFunction("credits_give_back", { request_id: id });
		await forget(id);
	} catch (error) {
		logWarning("Credits are out until the next start", error);
	}
}

const forget = (id: string) => runtimeStore.setMapEntry(key, id, undefined);
