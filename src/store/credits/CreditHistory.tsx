/*
 * Lists what has raised or lowered the user's credits, either as a section within another screen
 * or in a sheet of its own under the balance. The list starts from changes that were read before
 * it opened, and is read again when the balance is known or moves. Both forms share the same props
 * and the same live credit.
 */
import { useEffect, useState } from "react";
import type { CreditChange } from "../../../protocol/credits.ts";
import { balanceOf, useCredit } from "../../account/credit.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { showSheet } from "../../ui/overlay/dialogs.ts";
import { formatMoment } from "../formats.ts";
import styles from "./CreditHistory.module.css";
import { nameOfChange } from "./changeNames.ts";
import { readChanges } from "./readChanges.ts";

interface CreditHistoryProps {
	/** What was known of it when the screen was opened. */
	known: readonly CreditChange[];
}

/** What has changed the balance, so that everybody can reckon it up; nothing before anything has. */
export function CreditHistory({ known }: CreditHistoryProps) {
	const credit = useCredit();
	const balance = credit && balanceOf(credit);
	const [changes, setChanges] = useState(known);
	useEffect(() => {
		// Without a known balance there is nothing to compare with, so the list handed in stays.
		if (balance === undefined) return;
		let isWanted = true;
		// An empty answer is ignored, because readChanges gives an empty list for a failed call
		// too, and that would wipe entries already on the screen.
		void readChanges().then(
			(changes) => isWanted && changes.length && setChanges(changes),
		);
		// Runs before the next read and at closing, so a slow answer for an older balance can't
		// replace a newer list.
		return () => {
			isWanted = false;
		};
	}, [balance]);
	if (!changes.length) return null;
	return (
		<section className={styles.history}>
			<h2>{appStrings.history}</h2>
			<ul>
				{changes.map((change) => (
					<li key={change.at + change.subject + change.amount}>
						<span className={styles.what}>
							{nameOfChange(change)}
							<time dateTime={change.at}>{formatMoment(change.at)}</time>
						</span>
						<span className={styles.amounts}>
							<bdi>{signed(change.amount)}</bdi>
							{change.back > 0 && (
								<bdi className={styles.back}>{signed(change.back)}</bdi>
							)}
						</span>
					</li>
				))}
			</ul>
		</section>
	);
}

/**
 * Sets the sign itself, with a true minus instead of a hyphen: -5 becomes "−5", 20 becomes "+20",
 * and 0 would read "+0".
 */
const signed = (amount: number) =>
	`${amount < 0 ? "\u2212" : "+"}${Math.abs(amount)}`;

/** The balance and how it came about, where there is nothing to buy beside it. */
export async function showCreditHistory(): Promise<void> {
	// The sheet opens only once the changes are there. The promise ends with the opening, not with
	// the closing.
	void showSheet(<Balance known={await readChanges()} />);
}

function Balance({ known }: CreditHistoryProps) {
	const credit = useCredit();
	return (
		<div className={styles.sheet}>
			<h1>
				{credit && appStrings.creditBalance({ credits: balanceOf(credit) })}
			</h1>
			<CreditHistory known={known} />
		</div>
	);
}
