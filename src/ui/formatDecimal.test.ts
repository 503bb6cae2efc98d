import { afterAll, expect, test } from "vitest";
import { setAppLocale } from "../l10n/appLocale.ts";
import { formatDecimal } from "./formatDecimal.ts";

afterAll(() => setAppLocale("en"));

test.each([
	["en", "1234.50"],
	["de", "1234,50"],
	["ar", "1234.50"],
	["hi", "1234.50"],
] as const)("in %s it is %s", async (locale, text) => {
	await setAppLocale(locale);
	expect(formatDecimal(1234.5, 2)).toBe(text);
});
