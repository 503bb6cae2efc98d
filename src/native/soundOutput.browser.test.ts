import { afterEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { SoundOutput } from "./soundOutput.ts";

afterEach(() => {
	vi.restoreAllMocks();
});

test("a clock that stands for ever is given up, and another one takes its place", async () => {
	const clock = vi.fn<(offset: number | undefined) => void>();
	const connect = vi.fn(async () => {});
	const sound = new SoundOutput({ clock, connect });
	await sound.open();
	sound.start();
	// Browsers wait for a touch.
	await userEvent.click(document.body);
	const isHeard = () => clock.mock.lastCall?.[0] !== undefined;
	await expect.poll(isHeard).toBe(true);

	// As phones leave it after a call.
	const now = vi.spyOn(BaseAudioContext.prototype, "currentTime", "get");
	now.mockReturnValue(1);
	clock.mockClear();
	await expect.poll(() => connect.mock.calls.length).toBeGreaterThan(1);
	expect(clock).toHaveBeenCalledWith(undefined);
	now.mockRestore();
	await expect.poll(isHeard).toBe(true);
	sound.stop();
});
