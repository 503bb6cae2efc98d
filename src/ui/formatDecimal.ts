import { appLocale } from "../l10n/appLocale.ts";
import { languageTag } from "../l10n/locales.ts";

const formats = new Map<string, Intl.NumberFormat>();

/** "1.50", or "1,50" where people write it like that; always with these digits. */
export function formatDecimal(value: number, digits: number): string {
	const key = `${appLocale.value} ${digits}`;
	let format = formats.get(key);
	if (!format) {
		const tag = `${languageTag(appLocale.value)}-u-nu-latn`;
		format = new Intl.NumberFormat(tag, {
			minimumFractionDigits: digits,
			maximumFractionDigits: digits,
			useGrouping: false,
		});
		formats.set(key, format);
	}
	return format.format(value);
}
