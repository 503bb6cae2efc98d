/*
 * Shows products as a group of radio buttons and leaves the choice to its parent: a tap only
 * reports the product, and the mark moves once the parent passes it back as the chosen one. Packs
 * show their credits with the price at the side, while plans have the price as their name and
 * details beneath.
 */
import { useId } from "react";
import type { Product } from "../../../protocol/store.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { formatPrice, priceOf, pricePer } from "../formats.ts";
import { CreditAmount } from "../marks.tsx";
import styles from "./ProductList.module.css";
import { monthlyPrice, savedPercent } from "./savings.ts";

interface ProductListProps {
	label: string;
	products: readonly Product[];
	/**
	 * When undefined, no button is marked.
	 */
	chosen: Product | undefined;
	onChoose: (product: Product) => void;
}

/** What is for sale, of which one is chosen. */
export function ProductList({
	label,
	products,
	chosen,
	onChoose,
}: ProductListProps) {
	// Radio buttons exclude each other by name, so each list on a page needs its own.
	const name = useId();
	return (
		<div className={styles.list} role="radiogroup" aria-label={label}>
			{products.map((product) => {
				// Needs the whole list, since a saving exists only in comparison with the others.
				const saved = savedPercent(product, products);
				return (
					<label key={product.id} className={styles.product}>
						<input
							type="radio"
							name={name}
							checked={product.id === chosen?.id}
							onChange={() => onChoose(product)}
						/>
						<span className={styles.dot} />
						<span className={styles.texts}>
							<ProductTexts product={product} />
						</span>
						<span className={styles.cost}>
							{saved && <bdi className={styles.saved}>{saved}</bdi>}
							{product.kind === "pack" && (
								<bdi className={styles.price}>{formatPrice(product.price)}</bdi>
							)}
						</span>
					</label>
				);
			})}
		</div>
	);
}

function ProductTexts({ product }: { product: Product }) {
	if (product.kind === "pack")
		return (
			<span className={styles.amount}>
				<CreditAmount credits={product.credits} />
			</span>
		);
	const { every, trial, credits } = product;
	// Parts that don't apply become null or false and are filtered out below. A yearly plan with
	// no trial and 50 credits gives null, the monthly price and the credits, so two details
	// remain. Each text is also its React key.
	const details = [
		trial && appStrings.freeTrialDays({ count: trial.days }),
		every === "year" && pricePer("month", monthlyPrice(product)),
		credits > 0 && appStrings.creditsCount({ count: credits }),
	];
	return (
		<>
			<span className={styles.name}>{priceOf(product)}</span>
			<span className={styles.details}>
				{details
					.filter((detail) => detail !== false && detail !== null)
					.map((detail) => (
						<span key={detail}>{detail}</span>
					))}
			</span>
		</>
	);
}
