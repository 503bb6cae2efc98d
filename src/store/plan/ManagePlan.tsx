/*
 * Shows the user's plan and keeps the screen in step with the server. It starts from the plan that
 * the device has stored, and then takes over whatever the watched document brings, which it also
 * stores for the rest of the app. The buttons of the card only send their calls and change no
 * state here: what they did comes back through that document.
 */
import { useEffect, useRef, useState } from "react";
import type { Plan } from "../../../protocol/store.ts";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import { watchDocument } from "../../backend/liveDocuments.ts";
import { appLanguage } from "../../l10n/appLocale.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { launchExternalUrl } from "../../platform/launchExternalUrl.ts";
import { Button } from "../../ui/components/Button.tsx";
import { EmptyState } from "../../ui/components/EmptyState.tsx";
import { ListRow } from "../../ui/components/ListRow.tsx";
import { Switch } from "../../ui/components/Switch.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import { showScreen } from "../../ui/overlay/dialogs.ts";
import { showTwoActionDialog } from "../../ui/overlay/questions.tsx";
import { processUi } from "../../ui/process/processUi.ts";
import { AppScreenScaffold } from "../../ui/screen/AppScreenScaffold.tsx";
import { TopBar } from "../../ui/screen/TopBar.tsx";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { formatDay, pricePer } from "../formats.ts";
import { ProName } from "../marks.tsx";
import styles from "./ManagePlan.module.css";
import { knownPlan, notePlan } from "./premium.ts";
import { restorePlan } from "./restorePlan.ts";

export function showManagePlan(): void {
	void showScreen(<ManagePlan />);
}

/** The user's plan: until when it holds, what comes next, and the way out of it. */
function ManagePlan() {
	// The function itself is passed, so React calls it for the first render only and a stored plan
	// shows without waiting. Null from the server and undefined from the device both lead to the
	// empty state.
	const [plan, setPlan] = useState<Plan | null | undefined>(knownPlan);
	useLogScreen("plan");
	// What watchDocument returns becomes the cleanup of the effect, and the empty list keeps it to
	// one watch for as long as the screen is mounted.
	useEffect(
		() =>
			watchDocument("plan", (news) => {
				setPlan(news);
				// hasPremium and knownPlan read the stored plan, not this state; without this line
				// they would go on with the older one.
				void notePlan(news);
			}),
		[],
	);
	return (
		<AppScreenScaffold narrow bar={<TopBar title={appStrings.subscription} />}>
			<div className={styles.page}>
				{plan ? (
					<PlanCard plan={plan} />
				) : (
					<EmptyState
						icon="crownA"
						title={appStrings.noPlanFound}
						action={
							<Button onClick={() => processUi(restorePlan)}>
								{appStrings.restorePurchases}
							</Button>
						}
					/>
				)}
			</div>
		</AppScreenScaffold>
	);
}

function PlanCard({ plan }: { plan: Plan }) {
	const { state, nextPayment, product, isUnpaid, isReminded, movesMoney } =
		plan;
	// The row and the large button share this one function, so a page that one of them fetched is
	// also found by the other.
	const openCustomerPage = useCustomerPage();
	const openPayments = () => void processUi(openCustomerPage);
	const until = formatDay(nextPayment?.at ?? plan.until);
	// What will be paid next goes before the usual price of the product, as the two can differ.
	const price = pricePer(product.every, nextPayment?.price ?? product.price);
	const isEnding = state === "ending";

	const cancel = async () => {
		const agreed = await showTwoActionDialog({
			title: appStrings.cancelPlan,
			// No time is left that is paid.
			message: isUnpaid
				? appStrings.noMorePayments
				: appStrings.proStaysUntil({ date: until }),
			confirmLabel: appStrings.cancelPlan,
			dismissLabel: appStrings.keepPro,
			danger: true,
		});
		if (agreed) await processUi(() => callCloudFunction("plan_cancel", {}));
	};

	// Being unpaid goes before the state in the second line, and an ending plan before a trial. A
	// trial that was cancelled is "ending", so it loses its reminder switch and gets the button
	// that resumes it.
	return (
		<>
			<section className={styles.plan}>
				<h2>
					<ProName />
				</h2>
				<p className={styles.until}>
					{isEnding
						? appStrings.proUntil({ date: until })
						: state === "trial"
							? appStrings.trialUntil({ date: until })
							: price}
				</p>
				{isUnpaid ? (
					<p className={styles.unpaid} role="alert">
						<Icon name="warning" size={20} />
						{appStrings.paymentFailed}
					</p>
				) : (
					<p>
						{isEnding
							? appStrings.noMorePayments
							: state === "trial"
								? appStrings.priceFromDay({ price, date: until })
								: appStrings.nextPayment({ date: until })}
					</p>
				)}
			</section>
			{(state === "trial" || movesMoney) && (
				<section className={styles.rows}>
					{state === "trial" && (
						<ListRow
							icon="bell"
							title={appStrings.remindOfTrialEnd}
							trailing={
								<Switch
									label={appStrings.remindOfTrialEnd}
									on={isReminded}
									onChange={(remind) =>
										void processUi(() =>
											callCloudFunction("plan_remind", {
												remind,
												language: appLanguage(),
											}),
										)
									}
								/>
							}
						/>
					)}
					{movesMoney && (
						<ListRow
							icon="creditCard"
							title={appStrings.paymentsAndReceipts}
							leads
							onClick={openPayments}
						/>
					)}
				</section>
			)}
			{isUnpaid && (
				<Button size="large" wide onClick={openPayments}>
					{appStrings.openPaymentPage}
				</Button>
			)}
			{isEnding ? (
				<Button
					size="large"
					wide
					onClick={() => processUi(() => callCloudFunction("plan_resume", {}))}
				>
					{appStrings.keepPro}
				</Button>
			) : (
				<Button kind="tonal" tone="neutral" size="large" wide onClick={cancel}>
					{appStrings.cancelPlan}
				</Button>
			)}
		</>
	);
}

/** Leads to where people change how they pay. Its address expires soon: each tap asks for a new one. */
function useCustomerPage(): () => Promise<void> {
	// A ref, since a new page needs no new render. With 0 as its time the empty page counts as
	// long expired, so the first tap asks the server.
	const opened = useRef({ page: "", at: 0 });
	return async () => {
		const { page, at } = opened.current;
		// Some browsers open nothing that a tap has waited for; the next one finds it here.
		if (Date.now() - at < minuteMs) return launchExternalUrl(page);
		const answer = await callCloudFunction("store_customer_page", {
			language: appLanguage(),
		});
		// Thrown before anything is kept, so an empty page is never taken for a usable one.
		if (!answer.page) throw new Error("There is no customer page");
		launchExternalUrl(answer.page);
		// The minute runs from the answer and isn't prolonged by reuse: a tap after 59 seconds
		// opens the same page, one after 60 asks again.
		opened.current = { page: answer.page, at: Date.now() };
	};
}

/**
 * It may stand below its use, because it is read only when somebody taps, long after the module
 * has loaded.
 */
const minuteMs = 60_000;
