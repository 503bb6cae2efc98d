import type { Product } from "../../../protocol/store.ts";
import { currentAccount } from "../../backend/account/account.ts";
import { runtimeStore } from "../../platform/preferences/stores.ts";

/*
 * A payment page stays open beside the app, and its news may be long in coming: whoever wants
 * the same once more is led to the same page, on which nobody can pay twice.
 */

/** What somebody has begun to pay, and has not heard the end of. */
interface OpenPurchase {
	id: string;
	page: string;
}

const key = "openPurchases";
/** So long a page takes money. */
const dayMs = 24 * 3_600_000;

/** Whose it is, and on which terms. */
const termsOf = ({ id, price, ...product }: Product): string =>
	JSON.stringify([
		currentAccount.value?.id,
		id,
		price.amount,
		price.currency,
		product.kind === "plan" && product.trial?.days,
	]);

export function openPurchase(product: Product): OpenPurchase | undefined {
	const found = runtimeStore.getMapPreference(key)?.[termsOf(product)];
	const purchase = found as (OpenPurchase & { since: number }) | undefined;
	return purchase && Date.now() < purchase.since + dayMs ? purchase : undefined;
}

export const notePurchase = (product: Product, purchase: OpenPurchase) =>
	runtimeStore.setMapEntry(key, termsOf(product), {
		...purchase,
		since: Date.now(),
	});

export const forgetPurchase = (product: Product) =>
	runtimeStore.setMapEntry(key, termsOf(product), undefined);
