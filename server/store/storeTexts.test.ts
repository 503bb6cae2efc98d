/*
 * Guards the placeholders in the translations: one that is lost would leave a mail or page without
 * its date, price or number.
 */
import { expect, test } from "vitest";
import type { StoreTexts } from "./storeTexts.ts";

const languages = import.meta.glob<StoreTexts>("./texts/*.ts", {
	import: "default",
	eager: true,
});

test("each language tells the date, the price and the number that it is about", () => {
	// The file name goes along as the message, to show which language fails.
	for (const [file, texts] of Object.entries(languages)) {
		const { trialEnds, week, month, year, credits } = texts;
		expect(trialEnds, file).toContain("{date}");
		for (const text of [week, month, year])
			expect(text, file).toContain("{price}");
		expect(credits, file).toContain("{count}");
	}
});
