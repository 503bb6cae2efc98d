import { appLocale, numberLanguage } from "../l10n/appLocale.ts";

const formats = new Map<string, Intl.NumberFormat>();

/** "1.50", or "1,50" where people write it like that; always with these digits. */
export function formatDecimal(value: number, digits: number): string {
	const key = `${appLocale.value} ${digits}`;
	let format = formats.get(key);
	if (!format) {
		format = new Intl.NumberFormat(numberLanguage(), {
			minimumFractionDigits: digits,
			maximumFractionDigits: digits,
			useGrouping: false,
		});
		formats.set(key, format);
	}
	return format.format(value);
}
