/*
 * Runs calls to the server against a stubbed `fetch` to see what becomes of the account when the
 * server forgets it, is slow, refuses or stays silent. `serve` plays a server with one session,
 * and calling it again with null makes it forget that session. `currentAccount` outlives each
 * test, so tests that need another account empty it first, which makes the next call ask for the
 * session again.
 */
import { afterEach, expect, test, vi } from "vitest";
import { currentToast } from "../ui/overlay/toasts.ts";
import { currentAccount, seemsSignedIn, signOut } from "./account/account.ts";
import { askServer } from "./askServer.ts";
import { callCloudFunction } from "./callCloudFunction.ts";
import { watchDocument } from "./liveDocuments.ts";

afterEach(() => {
	vi.unstubAllGlobals();
});

/** A server that knows whom it has signed in last, and nobody else. */
function serve(user: object | null) {
	const account = {
		id: "ann",
		name: "",
		email: "",
		emailVerified: true,
	};
	let known: object | null = user && { ...account, ...user };
	vi.stubGlobal("fetch", async (path: string) => {
		if (path.includes("get-session"))
			return Response.json(known && { user: known });
		if (path.endsWith("sign-in/anonymous")) {
			known = { ...account, id: "guest", isAnonymous: true };
			return Response.json({});
		}
		// This 401 is what makes `askAsVisitor` renew the sign-in and ask once more.
		return known
			? Response.json({})
			: Response.json({ code: "unauthenticated" }, { status: 401 });
	});
}

test("a guest whom the server has forgotten is a new one; who had an account signs in again", async () => {
	const cancel = () => callCloudFunction("job_cancel", { job_id: "1" });
	serve({ id: "old", isAnonymous: true });
	await cancel();
	expect(currentAccount.value?.id).toBe("old");
	serve(null);
	await cancel();
	expect(currentAccount.value?.id).toBe("guest");

	serve({ id: "ann", isAnonymous: false });
	// Otherwise the guest from above would still count as signed in, and nobody would ask who Ann
	// is.
	currentAccount.value = undefined;
	await cancel();
	serve(null);
	await expect(cancel()).rejects.toThrow("Your session has expired");
});

test("nobody has to sign in again who is just signing out", async () => {
	const cancel = () => callCloudFunction("job_cancel", { job_id: "1" });
	serve({ id: "ann", isAnonymous: false });
	currentAccount.value = undefined;
	await cancel();
	serve(null);
	const answer = window.fetch;
	let leave = () => {};
	const asked = new Promise<void>((isAsked) => {
		vi.stubGlobal("fetch", async (path: string) => {
			if (!path.endsWith("sign-out")) return answer(path);
			isAsked();
			await new Promise<void>((left) => {
				leave = left;
			});
			return Response.json({});
		});
	});
	const leaving = signOut();
	// From here on `signOut` holds the "account" lock, and `currentAccount` is still Ann.
	await asked;
	const cancelled = cancel();
	// The delay lets the cancelled call get its 401 and queue for the lock. `renewSignIn` looks
	// whether there was an account only once it has the lock; by then Ann is signed out, so a
	// guest follows instead of an error.
	setTimeout(() => leave(), 100);
	await leaving;
	await cancelled;
	expect(currentAccount.value).toMatchObject({ id: "guest" });
});

test("who opens the app while nobody answers is asked for again, and seems signed in until then", async () => {
	const cancel = () => callCloudFunction("job_cancel", { job_id: "1" });
	serve({ id: "ann", email: "ann@example.com", isAnonymous: false });
	currentAccount.value = undefined;
	await cancel();
	currentAccount.value = undefined;
	// The address is stored without anyone waiting for it, hence the polling.
	await expect.poll(seemsSignedIn).toBe(true);
	// Only these two are faked, so that the wait before asking again can be skipped while promises
	// and locks run as usual.
	vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
	for (const answer of [
		new Response("Bad Gateway", { status: 502 }),
		Response.json({}, { status: 429 }),
	]) {
		// A body can be read only once, so each request gets a copy.
		vi.stubGlobal("fetch", async () => answer.clone());
		await expect(cancel()).rejects.toThrow();
		expect(seemsSignedIn()).toBe(true);
	}
	serve({ id: "ann", email: "ann@example.com", isAnonymous: false });
	// The next try comes after 5000 ms times 1 to 2, so before 10 seconds are over. No call is
	// made here: the timer alone must bring Ann back.
	await vi.advanceTimersByTimeAsync(10_000);
	vi.useRealTimers();
	await expect.poll(() => currentAccount.value?.id).toBe("ann");
});

test("who watches something is asked to sign in, too, once the server has forgotten them", async () => {
	vi.stubGlobal(
		"EventSource",
		class Refused {
			static CLOSED = 2;
			readyState = 2;
			close() {}
			set onerror(hear: () => void) {
				// Reports the refusal right after the handler is set, with `readyState` already at
				// `CLOSED`.
				queueMicrotask(hear);
			}
		},
	);
	serve({ id: "ann", isAnonymous: false });
	currentAccount.value = undefined;
	await callCloudFunction("job_cancel", { job_id: "1" });
	serve(null);
	const stop = watchDocument("userCredit", () => {});
	await expect
		.poll(() => currentToast.value?.text)
		.toContain("Your session has expired");
	stop();
});

test.each([
	[
		"a proxy whose server begins anew",
		new Response("Bad Gateway", { status: 502 }),
		"network-error",
	],
	[
		"the server itself",
		Response.json({ code: "busy" }, { status: 503 }),
		"busy",
	],
])("a refusal by %s is known as such", async (_, answer, code) => {
	serve({ id: "ann" });
	// Signs Ann in while the server still works, so that the refusal below meets the call itself
	// and not the sign-in before it.
	await callCloudFunction("job_cancel", { job_id: "1" });
	vi.stubGlobal("fetch", async () => answer);
	const call = callCloudFunction("job_cancel", { job_id: "1" });
	await expect(call).rejects.toMatchObject({ code });
});

test("a server that doesn't answer is told of without the key that it was asked with", async () => {
	vi.stubGlobal("fetch", async () => {
		// The same error that `AbortSignal.timeout` causes, without waiting 30 seconds for it.
		throw new DOMException("Too late", "TimeoutError");
	});
	const asked = askServer("/api/auth/magic-link/verify?token=known-to-ann");
	// No question mark may follow, so the message ends with the path and leaves out the token.
	await expect(asked).rejects.toThrow(/^No answer from [^?]+$/);
});
