import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import {
	logAnalyticsEvent,
	logScreen,
} from "../../platform/analytics/logAnalyticsEvent.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { showScreen } from "../../ui/overlay/dialogs.ts";
import { readChanges } from "../credits/readChanges.ts";
import { hasPremium, isSelling } from "../plan/premium.ts";
import { noteWish } from "./wish.ts";

/** The places from which something is offered; the server says what. */
export type Placement =
	| "plc_default"
	| "plc_subscribe"
	| "plc_credits"
	| "plc_buycredits"
	| "plc_onboarding"
	| "plc_discount"
	| `plc_fnl_${string}`;

interface PaywallAnswer {
	/** Something is theirs that was not, also a plan that was found again. */
	bought: boolean;
	premium: boolean;
}

/** How the app shows a tour, of a name or the usual one; resolves when the user has left it. */
export type ShowTour = (name?: string) => Promise<unknown>;

let showTour: ShowTour = async () => {};

export function setShowTour(show: ShowTour): void {
	showTour = show;
}

let isShowing = false;

interface PaywallOptions {
	/** What a tool costs that could not be paid. */
	price?: number;
	/** The id of a product that the user was about to buy. */
	wanted?: string;
	/** The tour that the user comes from. */
	seenTour?: string;
}

/**
 * Offers what a place is for, over whatever is open, and resolves when the user is back
 * there. `source` names who asked.
 */
export async function showPaywall(
	placement: Placement,
	source: string,
	options: PaywallOptions = {},
): Promise<PaywallAnswer> {
	if (isShowing) {
		logWarning("Paywall already being displayed, ignoring concurrent call");
		return { bought: false, premium: hasPremium() };
	}
	isShowing = true;
	try {
		return await present(placement, source, options);
	} finally {
		isShowing = false;
	}
}

async function present(
	placement: Placement,
	source: string,
	options: PaywallOptions,
): Promise<PaywallAnswer> {
	const load = () => callCloudFunction("store_paywall", { placement });
	const [offer, changes, { Paywall }] = await Promise.all([
		load(),
		readChanges(),
		import("./Paywall.tsx"),
	]);
	logAnalyticsEvent("pw_dialog_show", {
		placement,
		paywall: offer.name,
		type: offer.type,
		source_feature: source,
	});
	const isTour = offer.type === "local";
	if ((offer.hasTour || isTour) && offer.name !== options.seenTour)
		await showTour(offer.hasTour ? offer.name : undefined);
	if (isTour || !isSelling()) return { bought: false, premium: hasPremium() };
	void logScreen("paywall");
	const answer = await showScreen<boolean | "packs">(
		<Paywall
			offer={offer}
			changes={changes}
			reload={load}
			price={options.price}
			wanted={options.wanted}
			isSpecial={placement === "plc_discount"}
			onSignIn={(product) => noteWish({ placement, source, product })}
		/>,
	);
	if (answer === "packs") return present("plc_credits", source, options);
	const bought = answer ?? false;
	// The server may not have told of the new plan yet.
	const hasPlan = bought && offer.type === "plans";
	return { bought, premium: hasPlan || hasPremium() };
}
