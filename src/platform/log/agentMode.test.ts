import { afterEach, expect, test } from "vitest";
import { agentMode, recordToastForAgent } from "./agentMode.ts";

afterEach(() => {
	agentMode.active = false;
});

test("automation reads the latest messages, and nothing is kept without it", () => {
	recordToastForAgent("success", "before");
	agentMode.active = true;
	for (let i = 1; i <= 101; i++) recordToastForAgent("error", `${i}`);
	expect(agentMode.toasts.map(({ text }) => text)).toEqual(
		Array.from({ length: 50 }, (_, i) => `${i + 52}`),
	);
	expect(agentMode.events).toHaveLength(100);
	expect(agentMode.events[0]).toMatchObject({
		stream: "prompter",
		type: "error",
		text: "2",
		time: expect.stringMatching(/^\d{4}-\d\d-\d\dT[\d:.]+$/),
	});
});
