/*
 * Opens the help and policy texts through one shared route, `page_webview`, which receives the
 * translated title and the page's name; the promise resolves once that page closes.
 */
import type { PageName } from "../../../protocol/pages.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { navigateToRoute } from "./routes.tsx";

export const pageTitle = (name: PageName): string =>
	({
		help: appStrings.help,
		"terms-of-use": appStrings.termsOfUse,
		"privacy-policy": appStrings.privacyPolicy,
		"refund-policy": appStrings.refundPolicy,
	})[name];

/** Shows what the operator has written for everybody. */
export const openPage = (name: PageName): Promise<void> =>
	navigateToRoute("page_webview", { title: pageTitle(name), name });
