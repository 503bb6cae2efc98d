import type { PlanProduct, Price, Product } from "../../../protocol/store.ts";
import { numberLanguage } from "../../l10n/appLocale.ts";

const months = { week: 12 / 52, month: 1, year: 12 };

/** What a plan comes to in a month. */
export function monthlyPrice({ price, every }: PlanProduct): Price {
	return {
		amount: price.amount / months[every],
		currency: price.currency,
	};
}

/** How dear one unit of a product is: a month, or a credit. */
const unitPrice = (product: Product) =>
	product.kind === "plan"
		? monthlyPrice(product).amount
		: product.price.amount / product.credits;

/** How much less it costs than the dearest of its kind, such as "−33%"; nothing below 5. */
export function savedPercent(
	product: Product,
	others: readonly Product[],
): string | undefined {
	const alike = others.filter(
		({ kind, price }) =>
			kind === product.kind && price.currency === product.price.currency,
	);
	const saved = 1 - unitPrice(product) / Math.max(...alike.map(unitPrice));
	// Never more than is true.
	const percent = Math.floor(saved * 100);
	if (!(percent >= 5)) return undefined;
	return new Intl.NumberFormat(numberLanguage(), {
		style: "percent",
	}).format(-percent / 100);
}
