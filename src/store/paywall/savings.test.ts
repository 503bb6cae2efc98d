/*
 * Checks the label that tells how much less a product costs than the dearest comparable one. Two
 * builders make plans and packs, and a table runs each case through savedPercent.
 */
import { expect, test } from "vitest";
import type { PlanPeriod, Product } from "../../../protocol/store.ts";
import { savedPercent } from "./savings.ts";

const plan = (
	amount: number,
	every: PlanPeriod,
	currency = "USD",
): Product => ({
	id: `${amount} ${every}`,
	kind: "plan",
	price: { amount, currency },
	every,
	credits: 0,
	trial: null,
});
const pack = (amount: number, credits: number): Product => ({
	id: `${amount}`,
	kind: "pack",
	price: { amount, currency: "USD" },
	credits,
});

// A year at 59.99 comes to about 4.999 a month; against 9.99 that saves 49.96 %, cut down to 49.
test.each([
	[
		"a year against its months",
		plan(59.99, "year"),
		[plan(9.99, "month")],
		"-49%",
	],
	["never rounded up", plan(60, "year"), [plan(9.99, "month")], "-49%"],
	[
		"the dearest one itself",
		plan(9.99, "month"),
		[plan(59.99, "year")],
		undefined,
	],
	["hardly anything", plan(115, "year"), [plan(9.99, "month")], undefined],
	[
		"a year that is dearer",
		plan(200, "year"),
		[plan(9.99, "month")],
		undefined,
	],
	["more credits at once", pack(9.99, 1000), [pack(4.99, 400)], "-19%"],
	["other money", plan(59.99, "year"), [plan(9.99, "month", "EUR")], undefined],
	["other things", plan(1, "year"), [pack(4.99, 400)], undefined],
])("%s", (_, product, others, saved) => {
	// The product itself is in the list, so without a dearer match it saves 0.
	expect(savedPercent(product, [product, ...others])).toBe(saved);
});
