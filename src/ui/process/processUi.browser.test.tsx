/*
 * Runs `processUi` in a real browser with a mounted `LayerHost`, and checks what the user gets
 * from it: the progress cover, the spoken label, dialogs opened by the action, and messages after
 * a failure. The tests share one root, one first screen and the module-wide notifiers, so each has
 * to leave no toast behind for the next. The waits are chosen around the default delay of 100 ms
 * before the cover shows.
 */
import { createRoot } from "react-dom/client";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { appStrings } from "../../l10n/appStrings.ts";
import { showAppDialog } from "../overlay/dialogs.ts";
import { LayerHost } from "../overlay/LayerHost.tsx";
import { layers } from "../overlay/layerStack.ts";
import { said } from "../overlay/said.ts";
import { currentToast } from "../overlay/toasts.ts";
import { addErrorReaction, processUi } from "./processUi.ts";
import { UserMessageError } from "./uiErrors.ts";

const root = createRoot(
	document.body.appendChild(document.createElement("div")),
);
beforeAll(() => {
	layers.showFirst({ content: "Home" });
	root.render(<LayerHost />);
});
afterAll(() => root.unmount());

const wait = (milliseconds: number) =>
	new Promise((done) => setTimeout(done, milliseconds));
const overlay = () => document.querySelector("[role=progressbar]");

test("only an action that takes a moment is seen to run", async () => {
	const seen = vi.fn();
	// Looks again and again, since a cover that only flashed up would escape a single check at the
	// end.
	const watch = setInterval(() => overlay() && seen(overlay()?.textContent));
	const quick = await processUi(async (report) => {
		report(0.1);
		await wait(30);
		return "quick";
	});
	expect(quick).toBe("quick");
	// Goes past the 100 ms, so that a cover still due after the action had ended would be caught.
	await wait(150);
	expect(seen).not.toHaveBeenCalled();

	// Two at once: the cover stays until the longer one ends.
	const long = processUi(async (report) => {
		// Expected as 42%, so the share is rounded down, not to the nearest.
		report(0.429);
		await wait(500);
	});
	await processUi(() => wait(200));
	await expect.poll(() => overlay()?.textContent).toBe("42%");
	await long;
	await expect.poll(overlay).toBeNull();
	clearInterval(watch);
});

test("who hears the screen is told once of what lasts, not of each step", async () => {
	const heard: (string | undefined)[] = [];
	const stopListening = said.listen(() => heard.push(said.value?.text));
	const label = "Exporting";
	await processUi(() => wait(300), { label: "Opening" });
	await processUi(
		async (report) => {
			// Ten additions of 0.1 stay just below 1, so this takes eleven steps of 150 ms, about
			// 1.65 seconds, while "Opening" ended after 300 ms.
			for (let done = 0; done < 1; done += 0.1) {
				report(done);
				await wait(150);
			}
		},
		{ label },
	);
	stopListening();
	expect(heard).toEqual([label]);
});

test("a dialog that the action opens can be used", async () => {
	const answer = processUi(async (report) => {
		report(0.5);
		await wait(120);
		const answer = await showAppDialog<string>((close) => (
			<button type="button" onClick={() => close("yes")}>
				Go on?
			</button>
		));
		// Longer than the delay, so that the cover has time to return once the dialog is answered.
		await wait(200);
		return answer;
	});
	await expect.poll(() => document.querySelector("[role=dialog]")).toBeTruthy();
	await expect.poll(overlay).toBeNull();
	document.querySelector<HTMLElement>("[role=dialog] button")?.click();
	await expect.poll(overlay).toBeTruthy();
	expect(await answer).toBe("yes");
	await expect.poll(overlay).toBeNull();
});

class QuotaError extends Error {}

test("a failure reaches the user once, in the words that suit it", async () => {
	const told = async (error: unknown) => {
		await processUi(() => Promise.reject(error));
		const text = currentToast.value?.text;
		currentToast.value?.close();
		// Toasts queue up: the closed one must settle before the next failure can show its own.
		await wait(0);
		return text;
	};
	expect(await told(new UserMessageError("The disk is full."))).toBe(
		"The disk is full.",
	);
	expect(await told(new TypeError("x is undefined"))).toBe(
		appStrings.somethingWentWrong,
	);
	expect(
		await told(Object.assign(new Error(), { code: "network-error" })),
	).toBe(appStrings.noInternetConnection);
	expect(await told(new DOMException("No room", "QuotaExceededError"))).toBe(
		appStrings.noSpaceLeft,
	);
	// Whoever closed a prompt knows it, so this is logged without a toast.
	expect(await told(new DOMException("closed", "AbortError"))).toBeUndefined();

	await expect(
		processUi(() => Promise.reject(new Error("mine")), { rethrow: true }),
	).rejects.toThrow("mine");
	expect(currentToast.value).toBeUndefined();

	// There is no way to remove a reaction, so it answers only for `QuotaError` and returns
	// nothing for other failures, which leaves them to the usual messages.
	addErrorReaction((error) =>
		error instanceof QuotaError ? Promise.resolve(true) : undefined,
	);
	const onError = vi.fn();
	await processUi(() => Promise.reject(new QuotaError()), { onError });
	// The reaction's `true` reaches `onError` as it is, and no toast is shown because the failure
	// counts as answered.
	expect(onError).toHaveBeenCalledWith(true);
	expect(currentToast.value).toBeUndefined();
});
