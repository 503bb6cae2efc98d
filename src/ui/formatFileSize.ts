import { numberLanguage } from "../l10n/appLocale.ts";

/** "24 MB", in the user's language. */
export function formatFileSize(bytes: number): string {
	const megabytes = bytes / 1e6;
	const isLarge = megabytes >= 1000;
	return new Intl.NumberFormat(numberLanguage(), {
		style: "unit",
		unit: isLarge ? "gigabyte" : "megabyte",
		maximumFractionDigits: isLarge || megabytes < 10 ? 1 : 0,
	}).format(isLarge ? megabytes / 1000 : megabytes);
}
