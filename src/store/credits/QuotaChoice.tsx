/*
 * Asks in a dialog how a piece of work shall be paid: with credits, or by looking at the plans.
 * The button tapped closes the layer with its answer, which askHowToPay hands to its caller.
 * Nothing is spent or bought here; agreeToPay acts on the answer.
 */
import { balanceOf, useCredit } from "../../account/credit.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { Button } from "../../ui/components/Button.tsx";
import { DialogFrame } from "../../ui/overlay/DialogFrame.tsx";
import { showAppDialog } from "../../ui/overlay/dialogs.ts";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { CreditAmount, ProName } from "../marks.tsx";
import styles from "./QuotaChoice.module.css";

/**
 * Only "use_quota" agrees to the price. After "show_paywall" agreeToPay reads price and balance
 * again, and may ask once more.
 */
type Answer = "use_quota" | "show_paywall";

/** Asks whether credits shall be spent, or a plan be had; nothing for who wants neither. */
export function askHowToPay(
	price: number,
	offersPro: boolean,
): Promise<Answer | undefined> {
	const content = <QuotaChoice price={price} offersPro={offersPro} />;
	// Not dismissible, so the answer comes from one of the buttons. Cancel closes without a value,
	// which agreeToPay takes as a refusal.
	return showAppDialog<Answer>(content, { dismissible: false });
}

function QuotaChoice({
	price,
	offersPro,
}: {
	/**
	 * Fixed while the dialog is open, whereas the balance beneath it follows the live credit.
	 */
	price: number;
	/**
	 * False for whoever has premium already; the dialog then leaves out the plan section.
	 */
	offersPro: boolean;
}) {
	const { close } = useLayer<Answer>();
	const credit = useCredit();
	return (
		<DialogFrame width={640}>
			<div className={styles.choice}>
				<h2>{appStrings.quotaChoiceTitle}</h2>
				<section>
					<CreditAmount large credits={price} />
					{/* Keeps its place until it is known. */}
					<p>
						{credit
							? appStrings.creditBalance({ credits: balanceOf(credit) })
							: "\u00a0"}
					</p>
					<Button wide onClick={() => close("use_quota")}>
						{appStrings.useCredits({ count: price })}
					</Button>
				</section>
				{offersPro && (
					<section>
						<h3>
							<ProName />
						</h3>
						<ul>
							<li>{appStrings.unlimitedStandardTools}</li>
							<li>{appStrings.unlimitedEditorTools}</li>
							<li>{appStrings.regularCredits}</li>
						</ul>
						<Button
							wide
							kind="tonal"
							tone="neutral"
							onClick={() => close("show_paywall")}
						>
							{appStrings.upgradeToProNow}
						</Button>
					</section>
				)}
				<Button kind="plain" tone="neutral" wide onClick={() => close()}>
					{appStrings.cancel}
				</Button>
			</div>
		</DialogFrame>
	);
}
