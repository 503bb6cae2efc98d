/*
 * Checks that `onceConnected` tries again when the browser reports a connection, and that it
 * rejects when aborted or when the work fails for another reason.
 */
import { expect, test } from "vitest";
import { CloudOfflineError } from "../../backend/storage/cloudStorage.ts";
import { currentToast } from "../overlay/toasts.ts";
import { onceConnected } from "./onceConnected.ts";

const never = new AbortController().signal;

test("what needs a connection says so once, and goes on with one; nobody waits for what they have given up", async () => {
	let tries = 0;
	const fetched = onceConnected(async () => {
		if (++tries < 3) throw new CloudOfflineError();
		return "all of it";
	}, never);
	for (const tried of [1, 2]) {
		await expect.poll(() => tries).toBe(tried);
		expect(currentToast.value?.text).toContain("internet connection once");
		// What listens does so a moment after the failure.
		await new Promise((done) => setTimeout(done));
		// Without this event the next try would come only after the 10 seconds of the retry timer.
		dispatchEvent(new Event("online"));
	}
	expect(await fetched).toBe("all of it");

	const leaving = new AbortController();
	const left = onceConnected(async () => {
		throw new CloudOfflineError();
	}, leaving.signal);
	// Aborted before the failure is caught, so it rejects without another message or any waiting.
	leaving.abort();
	await expect(left).rejects.toThrow("abort");
	const broken = onceConnected(async () => {
		throw new Error("damaged");
	}, never);
	await expect(broken).rejects.toThrow("damaged");
});
