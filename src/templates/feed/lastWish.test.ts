/*
 * Checks that LastWish writes one value at a time, ends with the last tap and goes back when a
 * write fails. openWish records what is shown and holds each write open until the test ends it,
 * which fixes the order of events.
 */
import { expect, test } from "vitest";
import { LastWish } from "./lastWish.ts";

/** A switch whose writes end when the test says so. */
function openWish() {
	const shown: boolean[] = [];
	const writes: { isOn: boolean; end: (error?: Error) => void }[] = [];
	const wish = new LastWish(false, {
		show: (isOn) => shown.push(isOn),
		write: (isOn) =>
			new Promise((resolve, reject) =>
				writes.push({
					isOn,
					end: (error) => (error ? reject(error) : resolve()),
				}),
			),
	});
	return { wish, shown, writes };
}

test("quick taps are written one after the other and end with the last", async () => {
	const { wish, shown, writes } = openWish();
	const done = wish.set(true);
	void wish.set(false);
	void wish.set(true);
	void wish.set(false);
	expect(shown).toEqual([true, false, true, false]);
	// The later taps have joined the running write instead of starting their own.
	expect(writes).toHaveLength(1);
	writes[0]?.end();
	// The next write starts only in a later microtask, hence the polling.
	await expect.poll(() => writes.length).toBe(2);
	expect(writes[1]?.isOn).toBe(false);
	// What the server told before that is old.
	wish.note(true);
	writes[1]?.end();
	// All four calls share one promise, which settles after the second write.
	await done;
	expect(writes).toHaveLength(2);
	expect(shown.at(-1)).toBe(false);
});

test("what can't be written is shown as it was stored", async () => {
	const { wish, shown, writes } = openWish();
	const first = wish.set(true);
	writes[0]?.end(new Error("offline"));
	await expect(first).rejects.toThrow("offline");
	expect(shown).toEqual([true, false]);
	const second = wish.set(true);
	writes[1]?.end();
	await second;
	const third = wish.set(false);
	writes[2]?.end(new Error("offline"));
	await expect(third).rejects.toThrow("offline");
	// The second write succeeded, so the failed third goes back to true, not to the false of the
	// beginning.
	expect(shown).toEqual([true, false, true, false, true]);
});
