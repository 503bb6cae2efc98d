import { expect, test } from "vitest";
import type { ZodObject } from "zod";
import { callData } from "../../protocol/calls.ts";
import { readTemplateProject } from "../../protocol/templates/templateProject.ts";
import { usageReport } from "../usage/usageReport.ts";

test.each(["@", "a", ".", "/", "-", " ", "1", "\u200d"])(
	"no text of many %j keeps the server from all others",
	(sign) => {
		const slow: string[] = [];
		for (const [name, data] of Object.entries(callData))
			for (const [key, value] of Object.entries(
				(data as unknown as ZodObject).shape ?? {},
			))
				for (const end of [" ", "!"]) {
					const beganAt = performance.now();
					value.safeParse(sign.repeat(99_000) + end);
					if (performance.now() - beganAt > 1000) slow.push(`${name}: ${key}`);
				}
		expect(slow).toEqual([]);
	},
);

test("a heap of mistakes is not written down one by one", () => {
	const heap = (value: unknown) =>
		Object.fromEntries(Array.from({ length: 9000 }, (_, at) => [at, value]));
	const clip = { clipId: "a", durationSec: 1 };
	const empty = Array(2000).fill({});
	for (const [check, data] of [
		[callData.job_create.parse, { route: "/video/edit", ...heap(1) }],
		[usageReport.parse, { events: [{ parameters: heap("") }] }],
		...[
			{ tuneValues: heap("") },
			{ keyframes: { x: empty, y: empty, z: empty } },
		].map((wrong) => [
			(film: unknown) => readTemplateProject(film, "abc"),
			{ videoClips: Array(2).fill({ ...clip, ...wrong }) },
		]),
	] as [(data: unknown) => unknown, object][]) {
		let mistakes = "";
		try {
			check(data);
		} catch (error) {
			mistakes = String(error);
		}
		expect(mistakes).not.toBe("");
		expect(mistakes.length).toBeLessThan(4 * JSON.stringify(data).length);
	}
});
