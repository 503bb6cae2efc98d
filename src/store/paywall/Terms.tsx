/*
 * Words the price of a product. Without a trial it stands alone; with one of 7 days, the free days
 * come first, then the price with the date 7 days from now.
 */
import type { Product } from "../../../protocol/store.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { daysFromNow, formatDay, priceOf } from "../formats.ts";
import styles from "./Terms.module.css";

/** What is paid, and from when on: as large as the button beneath. */
export function Terms({ product }: { product: Product }) {
	const price = priceOf(product);
	const trial = product.kind === "plan" ? product.trial : null;
	if (!trial) return <p className={styles.terms}>{price}</p>;
	const date = formatDay(daysFromNow(trial.days));
	return (
		<p className={styles.terms}>
			<span>{appStrings.freeTrialDays({ count: trial.days })}</span>
			<span>{appStrings.priceFromDay({ price, date })}</span>
		</p>
	);
}
