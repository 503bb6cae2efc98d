import { processUi } from "../../ui/process/processUi.ts";
import { showPaywall } from "../paywall/showPaywall.tsx";
import { isSelling } from "../plan/premium.ts";

/** Leads from a balance to what has changed it, with more to buy where there is any. */
export const showCredits = () =>
	processUi(async () => {
		if (isSelling()) return showPaywall("plc_buycredits", "quota");
		const { showCreditHistory } = await import("./CreditHistory.tsx");
		await showCreditHistory();
	});
