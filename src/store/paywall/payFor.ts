import type { Product, StoreRefusal } from "../../../protocol/store.ts";
import {
	CloudFunctionException,
	callCloudFunction,
} from "../../backend/callCloudFunction.ts";
import { appLanguage } from "../../l10n/appLocale.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { logWarning } from "../../platform/log/appLog.ts";

/** Buys a product for the price that was seen; gives the page where people pay, if they do. */
export function payFor(product: Product, requestId: string, remind: boolean) {
	logAnalyticsEvent("pw_checkout_start", { product: product.id });
	return callCloudFunction("store_buy", {
		request_id: requestId,
		product: product.id,
		price: product.price.amount,
		currency: product.price.currency,
		trial_days: product.kind === "plan" ? product.trial?.days : undefined,
		remind,
		language: appLanguage(),
	});
}

const refusals: Partial<Record<StoreRefusal, () => string>> = {
	"has-plan": () => appStrings.hasPlanAlready,
	"terms-changed": () => appStrings.termsChanged,
};

/** Why something couldn't be bought. Whatever it was, nothing was paid. */
export function refusalText(error: unknown): string {
	logWarning("Nothing was bought", error);
	const code = error instanceof CloudFunctionException && error.code;
	const reason = refusals[code as StoreRefusal]?.();
	return reason ?? appStrings.nothingWasBought;
}
