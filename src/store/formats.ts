import type { PlanPeriod, Price, Product } from "../../protocol/store.ts";
import { appLocale, numberLanguage } from "../l10n/appLocale.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { isRightToLeft, regionalTag } from "../l10n/locales.ts";

export function formatPrice({ amount, currency }: Price): string {
	const style = { style: "currency", currency } as const;
	const parts = new Intl.NumberFormat(numberLanguage(), style).formatToParts(
		amount,
	);
	const isTurned = isRightToLeft(appLocale.value);
	return parts
		.map(({ type, value }) =>
			// "US$" stays as it is among letters that run the other way.
			isTurned && type === "currency" ? `\u2066${value}\u2069` : value,
		)
		.join("");
}

/** A day as people say it; with its year when that is another one. */
export function formatDay(day: Date | string): string {
	const date = new Date(day);
	const isThisYear = date.getFullYear() === new Date().getFullYear();
	const text = new Intl.DateTimeFormat(regionalTag(appLocale.value), {
		numberingSystem: "latn",
		day: "numeric",
		month: "long",
		year: isThisYear ? undefined : "numeric",
	}).format(date);
	// No line ends between a day and its month.
	return text.replace(/^(\d+\.?) /, "$1\u00a0");
}

/** The day and the time. */
export const formatMoment = (moment: string): string =>
	new Intl.DateTimeFormat(regionalTag(appLocale.value), {
		numberingSystem: "latn",
		day: "numeric",
		month: "short",
		hour: "numeric",
		minute: "2-digit",
	}).format(new Date(moment));

export function daysFromNow(days: number): Date {
	const date = new Date();
	date.setDate(date.getDate() + days);
	return date;
}

const priceTexts: Record<PlanPeriod, (price: string) => string> = {
	week: (price) => appStrings.pricePerWeek({ price }),
	month: (price) => appStrings.pricePerMonth({ price }),
	year: (price) => appStrings.pricePerYear({ price }),
};

export const pricePer = (every: PlanPeriod, price: Price) =>
	priceTexts[every](formatPrice(price));

/** What a product costs, with how often that is. */
export function priceOf(product: Product): string {
	return product.kind === "plan"
		? pricePer(product.every, product.price)
		: formatPrice(product.price);
}
