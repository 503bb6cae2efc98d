import { openSignInSheet } from "../../account/signIn.tsx";
import { seemsSignedIn } from "../../backend/account/account.ts";
import { processUi } from "../../ui/process/processUi.ts";
import { showPaywall } from "../paywall/showPaywall.tsx";
import { isSelling } from "../plan/premium.ts";

/** Leads from a balance to what has changed it, with more to buy where there is any. */
export const showCredits = () =>
	processUi(async () => {
		if (isSelling()) return showPaywall("plc_buycredits", "quota");
		// Guests have none, and an account brings some.
		if (!seemsSignedIn()) return openSignInSheet({ mode: "signUpRewarded" });
		const { showCreditHistory } = await import("./CreditHistory.tsx");
		await showCreditHistory();
	});
