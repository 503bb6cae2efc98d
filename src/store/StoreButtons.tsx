import { welcomeGift } from "../account/accountFlow.ts";
import { balanceOf, useCredit } from "../account/credit.ts";
import { currentAccount } from "../backend/account/account.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { runtimeStore } from "../platform/preferences/stores.ts";
import { processUi } from "../ui/process/processUi.ts";
import { useNotifier } from "../ui/useNotifier.ts";
import { showCredits } from "./credits/showCredits.ts";
import { CreditAmount } from "./marks.tsx";
import { showPaywall } from "./paywall/showPaywall.tsx";
import { hasPremium, isSelling } from "./plan/premium.ts";
import styles from "./StoreButtons.module.css";

/** Whether there is Pro to be had for whoever looks at this. */
export function useOffersPro(): boolean {
	useNotifier(currentAccount);
	useNotifier(runtimeStore);
	return isSelling() && !hasPremium();
}

/** Leads to the plans. */
export function ProButton() {
	return (
		<button
			type="button"
			className={styles.pro}
			onClick={() =>
				processUi(() => showPaywall("plc_subscribe", "pro_button"))
			}
		>
			{appStrings.pro}
		</button>
	);
}

/** What there is to spend, and the way to how it came about and to more; nothing where nothing costs credits. */
export function CreditsButton() {
	useNotifier(runtimeStore);
	return welcomeGift() > 0 && <Credits />;
}

function Credits() {
	const credit = useCredit();
	return (
		<button
			type="button"
			className={styles.credits}
			aria-busy={!credit}
			title={isSelling() ? appStrings.buyCredits : appStrings.history}
			onClick={showCredits}
		>
			{credit && <CreditAmount credits={balanceOf(credit)} />}
		</button>
	);
}
