import { setImmediate as next } from "node:timers/promises";
import { expect, test } from "vitest";
import { FairTurns } from "./fairTurns.ts";
import { networkOf } from "./networkOf.ts";

test("a network that asks a thousand times keeps nobody else waiting", async () => {
	const turns = new FairTurns();
	const answered: string[] = [];
	const ask = (address: string) =>
		turns.run(networkOf(address), async () => {
			await next();
			answered.push(address);
		});
	const crowd = Array.from({ length: 1000 }, (_, i) => ask(`2001:db8::${i}`));
	const others = ["2001:db8:0:1::1", "192.0.2.1", "::ffff:192.0.2.2"];
	await Promise.all(others.map(ask));
	expect(answered.length).toBeLessThan(30);
	expect(await Promise.all(crowd)).not.toContain(false);
	expect(answered).toHaveLength(1003);

	const flood = Array.from({ length: 10_000 }, () => ask("192.0.2.1"));
	expect(await ask("192.0.2.1")).toBe(false);
	await Promise.all(flood);
	expect(await ask("192.0.2.1")).toBe(true);
});

test("an answer that fails gives its turn on", async () => {
	const turns = new FairTurns();
	const fail = () => turns.run("a", () => Promise.reject(new Error("no")));
	await Promise.allSettled(Array.from({ length: 20 }, fail));
	expect(await turns.run("a", async () => {})).toBe(true);
});
