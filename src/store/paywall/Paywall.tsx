import { useEffect, useEffectEvent, useState } from "react";
import type { CreditChange } from "../../../protocol/credits.ts";
import type { Paywall as Offer, Product } from "../../../protocol/store.ts";
import { balanceOf, useCredit } from "../../account/credit.ts";
import { openSignInSheet } from "../../account/signIn.tsx";
import { seemsSignedIn } from "../../backend/account/account.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { Button } from "../../ui/components/Button.tsx";
import type { IconName } from "../../ui/icons/drawings.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
import { showSheet } from "../../ui/overlay/dialogs.ts";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { processUi } from "../../ui/process/processUi.ts";
import { CreditHistory } from "../credits/CreditHistory.tsx";
import { restoreCredits } from "../credits/restoreCredits.ts";
import { CreditAmount, ProName } from "../marks.tsx";
import { knownPlan, refreshPlan } from "../plan/premium.ts";
import { restorePlan } from "../plan/restorePlan.ts";
import { showBought } from "./Bought.tsx";
import { ConfirmPurchase } from "./ConfirmPurchase.tsx";
import styles from "./Paywall.module.css";
import { ProductList } from "./ProductList.tsx";
import { StorePage } from "./StorePage.tsx";
import { Terms } from "./Terms.tsx";
import { forgetWish } from "./wish.ts";

/** Where the operator has none of their own. */
const shippedMedia = {
	plans: "assets/home/videos/transitions.mp4",
	packs: "assets/home/videos/effects.mp4",
};

interface PaywallProps {
	offer: Offer;
	/** What has changed the balance, for who looks for credits. */
	changes: readonly CreditChange[];
	/** Asks for it once more, for whoever has just signed in: not everybody is offered a trial. */
	reload: () => Promise<Offer>;
	/** What the tool costs that can't be paid. */
	price?: number;
	/** The id of what is to be bought at once: it was chosen before the user signed in. */
	wanted?: string;
	/** Not everybody sees it. */
	isSpecial?: boolean;
	/** Hears what is wanted by a guest, who signs in first. */
	onSignIn: (product: string) => Promise<void>;
}

/** Offers plans or credits; closes with true once something is theirs, and with "packs" for who wants no plan. */
export function Paywall({
	offer: first,
	changes,
	reload,
	price,
	wanted,
	isSpecial,
	onSignIn,
}: PaywallProps) {
	const { close } = useLayer<boolean | "packs">();
	const [offer, setOffer] = useState(first);
	const { products, marked, media, movesMoney, layout } = offer;
	const [chosenId, setChosenId] = useState(wanted ?? marked);
	const chosen = products.find(({ id }) => id === chosenId) ?? products[0];
	const isPlans = offer.type === "plans";

	/** What was chosen, as whoever signs in for it can have it; nothing when they have it already. */
	const productForAccount = async (product: Product) => {
		if (seemsSignedIn()) return product;
		await onSignIn(product.id);
		const hasSignedIn = await openSignInSheet();
		await forgetWish();
		if (!hasSignedIn) return;
		if (isPlans && (await refreshPlan())) return close(true);
		const own = await reload();
		setOffer(own);
		return own.products.find(({ id }) => id === product.id);
	};

	const buy = (wanted: Product) =>
		processUi(async () => {
			const product = await productForAccount(wanted);
			if (!product) return;
			// One that waits to be paid, or was cancelled, is not bought a second time.
			if (isPlans && knownPlan()) {
				const { showManagePlan } = await import("../plan/ManagePlan.tsx");
				return showManagePlan();
			}
			const isBought = await showSheet<boolean>(
				<ConfirmPurchase
					product={product}
					movesMoney={movesMoney}
					tellsDays={layout === "trial_timeline"}
				/>,
			);
			if (!isBought) return;
			logAnalyticsEvent("purchase", { product: product.id });
			// It is theirs, also when the server can't be asked for more just now.
			refreshPlan().catch((error) => logWarning("The plan comes later", error));
			await showBought(product);
			close(true);
		});

	const buyWanted = useEffectEvent(() => {
		if (chosen && chosen.id === wanted) void buy(chosen);
	});
	useEffect(() => buyWanted(), []);

	return (
		<StorePage
			closeAfterSec={offer.closeAfterSec}
			media={media[0] ?? shippedMedia[isPlans ? "plans" : "packs"]}
			onClose={() => close(false)}
			onRestore={() =>
				processUi(async () => {
					if (isPlans) return (await restorePlan()) && close(true);
					const credits = await restoreCredits();
					// They are enough for what could not be paid.
					if (price && credits !== undefined && credits >= price) close(true);
				})
			}
			head={
				<>
					{isSpecial && (
						<strong className={styles.special}>
							{appStrings.exclusiveOffer}
						</strong>
					)}
					<h1>{isPlans ? <ProName /> : appStrings.buyCredits}</h1>
					{(!isPlans || price) && <Balance price={price} />}
					{isPlans && (
						<ul className={styles.benefits}>
							<Benefit icon="highQuality" text={appStrings.proFilms} />
							<Benefit icon="lightning" text={appStrings.regularCredits} />
							<Benefit icon="done" text={appStrings.cancelAnytime} />
						</ul>
					)}
				</>
			}
			foot={
				chosen && (
					<>
						<Terms product={chosen} />
						<Button size="large" wide onClick={() => buy(chosen)}>
							{appStrings.continueLabel}
						</Button>
						{isPlans && price && (
							<Button
								kind="plain"
								tone="neutral"
								wide
								onClick={() => close("packs")}
							>
								{appStrings.buyCredits}
							</Button>
						)}
					</>
				)
			}
		>
			<ProductList
				label={isPlans ? appStrings.pro : appStrings.buyCredits}
				products={products}
				chosen={chosen}
				onChoose={(product) => {
					logAnalyticsEvent("pw_product_pick", { product: product.id });
					setChosenId(product.id);
				}}
			/>
			{!isPlans && <CreditHistory known={changes} />}
		</StorePage>
	);
}

function Benefit({ icon, text }: { icon: IconName; text: string }) {
	return (
		<li>
			<Icon name={icon} size={22} />
			{text}
		</li>
	);
}

/** What there is, and whether a tool needs more than that. */
function Balance({ price = 0 }: { price: number | undefined }) {
	const credit = useCredit();
	if (!credit) return null;
	const credits = balanceOf(credit);
	if (price <= credits) return <p>{appStrings.creditBalance({ credits })}</p>;
	return (
		<>
			<CreditAmount credits={price} />
			<p>{appStrings.notEnoughCredits({ credits })}</p>
		</>
	);
}
