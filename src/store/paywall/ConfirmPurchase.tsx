/*
 * Asks for the last yes before a purchase and follows it to its end. A payment either is done with
 * the server's first answer or goes on at a page in another tab; then the sheet watches the
 * purchase's document until its state is no longer open. The request id ties the attempt, the
 * stored page and the watched document together, so they have to change together.
 */
import { useEffect, useState } from "react";
import type { Product } from "../../../protocol/store.ts";
import { watchDocument } from "../../backend/liveDocuments.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { launchExternalUrl } from "../../platform/launchExternalUrl.ts";
import { Button } from "../../ui/components/Button.tsx";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { CreditAmount, ProName } from "../marks.tsx";
import styles from "./ConfirmPurchase.module.css";
import { forgetPurchase, notePurchase, openPurchase } from "./openPurchase.ts";
import { PayButton } from "./PayButton.tsx";
import { payFor, refusalText } from "./payFor.ts";
import { Terms } from "./Terms.tsx";
import { TrialTimeline } from "./TrialTimeline.tsx";

interface ConfirmPurchaseProps {
	product: Product;
	movesMoney: boolean;
	/** Whether it tells what happens on which day of a trial. */
	tellsDays: boolean;
}

/** The one question before something is bought; closes with true once it is theirs. */
export function ConfirmPurchase({
	product,
	movesMoney,
	tellsDays,
}: ConfirmPurchaseProps) {
	const { close } = useLayer<boolean>();
	// Read once on mounting: a purchase still waiting brings back both its id and its page, so the
	// sheet opens with the link instead of the pay button.
	const [begun] = useState(() => openPurchase(product));
	// However often it has to be sent, it is bought once.
	const [requestId, setRequestId] = useState(
		() => begun?.id ?? crypto.randomUUID(),
	);
	// Goes along with the payment. Only the timeline's switch changes it, so without a timeline it
	// stays true.
	const [remind, setRemind] = useState(true);
	const [isBusy, setIsBusy] = useState(false);
	const [problem, setProblem] = useState<string>();
	/** Where the user pays, in a tab of its own: nothing here is lost by that. */
	const [page, setPage] = useState(begun?.page);
	const trial = product.kind === "plan" ? product.trial : null;

	useEffect(() => {
		if (!page) return;
		// The watch is given back to React as the cleanup, so a new id or page ends the old one
		// before another begins.
		return watchDocument(`purchases/${requestId}`, (purchase) => {
			if (!purchase || purchase.state === "open") return;
			void forgetPurchase(product);
			if (purchase.state === "done") return close(true);
			// It ended without being bought. Dropping the page brings the pay button back, and the
			// next attempt needs a fresh id, as this one belongs to a finished purchase.
			setPage(undefined);
			setRequestId(crypto.randomUUID());
			// An earlier one is old news.
			if (requestId !== begun?.id) setProblem(appStrings.nothingWasBought);
		});
	}, [page, requestId, begun, product, close]);

	const pay = async () => {
		setIsBusy(true);
		setProblem(undefined);
		try {
			const answer = await payFor(product, requestId, remind);
			// Without a page there is nothing left to pay elsewhere, so the product is theirs
			// already.
			if (!answer.page) return close(true);
			setPage(answer.page);
			// Stored under the id that was sent, so that opening the sheet again finds it. Nothing
			// waits for the storing, which would hold up the page.
			void notePurchase(product, { id: requestId, page: answer.page });
			// Where a browser doesn't let it open by itself, the button does.
			launchExternalUrl(answer.page);
		} catch (error) {
			// The id stays as it was: a retry after a lost answer repeats the same request instead
			// of starting a second purchase.
			setProblem(refusalText(error));
		} finally {
			setIsBusy(false);
		}
	};

	return (
		<div className={styles.sheet}>
			{trial && tellsDays ? (
				<TrialTimeline trial={trial} remind={remind} onRemind={setRemind} />
			) : (
				<div className={styles.what}>
					<h2>
						{product.kind === "plan" ? (
							<ProName />
						) : (
							<CreditAmount large credits={product.credits} />
						)}
					</h2>
				</div>
			)}
			<div>
				<Terms product={product} />
				{problem && (
					<p className={styles.problem} role="alert">
						{problem}
					</p>
				)}
				{page ? (
					<>
						<a
							className={styles.page}
							href={page}
							target="_blank"
							rel="noreferrer"
						>
							{appStrings.openPaymentPage}
						</a>
						<p className={styles.note}>{appStrings.waitingForPayment}</p>
					</>
				) : (
					<PayButton movesMoney={movesMoney} busy={isBusy} onClick={pay}>
						{buttonText(product, Boolean(problem))}
					</PayButton>
				)}
				{product.kind === "plan" && !page && (
					<p className={styles.note}>{appStrings.renewsUntilCancelled}</p>
				)}
				<Button kind="plain" tone="neutral" wide onClick={() => close(false)}>
					{appStrings.cancel}
				</Button>
			</div>
		</div>
	);
}

/**
 * A problem goes before everything else, so even a trial then reads as a retry.
 */
function buttonText(product: Product, isAgain: boolean): string {
	if (isAgain) return appStrings.retry;
	if (product.kind === "pack") return appStrings.buyCredits;
	return product.trial ? appStrings.startFreeTrial : appStrings.subscribe;
}
