/*
 * Closes a purchase with a full screen that celebrates what was bought. The caller waits in
 * showBought until the button closes the layer. A pack and a plan share one layout, in which the
 * kind of product and its credits decide what stands in the picture and what beneath it.
 */
import type { Product } from "../../../protocol/store.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { Button } from "../../ui/components/Button.tsx";
import { showScreen } from "../../ui/overlay/dialogs.ts";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { daysFromNow, formatDay } from "../formats.ts";
import { CreditAmount, ProName } from "../marks.tsx";
import styles from "./Bought.module.css";
import { Confetti } from "./Confetti.tsx";

/** Shows what somebody has just bought; resolves when they go on. */
export async function showBought(product: Product): Promise<void> {
	await showScreen(<Bought product={product} />);
}

function Bought({ product }: { product: Product }) {
	const { close } = useLayer();
	const trial = product.kind === "plan" ? product.trial : null;
	// During a trial its own credits count, not the plan's: a trial with 10 of a plan with 100
	// shows 10. With 0, the name of Pro takes their place in the picture.
	const { credits } = trial ?? product;
	return (
		<main className={styles.page}>
			<Confetti />
			<div className={styles.picture}>
				{credits > 0 ? (
					<CreditAmount large credits={credits} />
				) : (
					<h1>
						<ProName />
					</h1>
				)}
			</div>
			<div className={styles.words}>
				{credits > 0 && product.kind === "plan" && (
					<h1>
						<ProName />
					</h1>
				)}
				{product.kind === "pack" && <h1>{appStrings.creditsAdded}</h1>}
				{trial && (
					<p>
						{appStrings.trialUntil({
							date: formatDay(daysFromNow(trial.days)),
						})}
					</p>
				)}
			</div>
			<Button size="large" wide onClick={() => close()}>
				{appStrings.continueLabel}
			</Button>
		</main>
	);
}
