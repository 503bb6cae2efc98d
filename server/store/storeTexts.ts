import type { PlanPeriod, Product } from "../../protocol/store.ts";
import { inLanguage } from "../mail/inLanguage.ts";

/** What the server itself says of what is for sale: in mails, and where people pay. */
export type StoreTexts = Record<
	PlanPeriod | "trialEnds" | "withoutMoney" | "wayOut" | "credits" | "back",
	string
>;

const translations = import.meta.glob<StoreTexts>("./texts/*.ts", {
	import: "default",
	eager: true,
});

export const storeTextsIn = (language: string): StoreTexts =>
	inLanguage(translations, language);

/** What stands on the page where it is paid, and on the receipt. */
export function nameOfProduct(product: Product, language: string): string {
	if (product.kind === "plan") return "Klipora Premium";
	const count = new Intl.NumberFormat(language).format(product.credits);
	return `Klipora: ${storeTextsIn(language).credits.replace("{count}", count)}`;
}
