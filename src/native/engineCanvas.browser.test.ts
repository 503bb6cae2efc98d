import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { appStrings } from "../l10n/appStrings.ts";
import { currentToast } from "../ui/overlay/toasts.ts";
import { EngineCanvas } from "./engineCanvas.ts";

/** The engine or the graphics side of the browser, which may be away. */
let isAway = false;
let attempts = 0;
let picture: EngineCanvas;

const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

beforeEach(() => {
	vi.useFakeTimers();
	vi.spyOn(console, "error").mockImplementation(() => {});
	isAway = false;
	attempts = 0;
	picture = new EngineCanvas(async () => {
		attempts++;
		if (isAway) throw new Error("It is away.");
	});
	picture.start();
});

afterEach(() => {
	picture.end();
	vi.useRealTimers();
	vi.restoreAllMocks();
});

test("a failure after a while brings another canvas at once", async () => {
	await wait(10);
	const { value: first } = picture.element;
	picture.fail(new Error("gone"));
	expect(picture.element.value).not.toBe(first);
	await wait(60);
	expect(attempts).toBe(2);
});

test("what stays away is given up soon, and back with the next touch", async () => {
	await wait(10);
	isAway = true;
	picture.fail(new Error("gone"));
	await wait(9);
	expect(currentToast.value?.text).toBe(appStrings.pictureLost);
	await wait(60);
	expect(attempts).toBeLessThan(8);
	isAway = false;
	attempts = 0;
	document.dispatchEvent(new Event("pointerdown"));
	document.dispatchEvent(new Event("pointerdown"));
	await wait(60);
	expect(attempts).toBe(1);
});

test("an engine that fails as soon as it draws isn't started without end", async () => {
	for (let i = 0; i < 200; i++) {
		picture.fail(new Error("gone"));
		await wait(0.3);
	}
	expect(attempts).toBeLessThan(8);
});
