import { expect, test } from "vitest";
import type { ZodObject } from "zod";
import { callData } from "../../protocol/calls.ts";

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
