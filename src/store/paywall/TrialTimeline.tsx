/*
 * Lays out a trial as a list of steps: today, the reminder and the end. The dates are counted from
 * the moment of rendering. Whether to remind is kept by the parent, which gets each change of the
 * switch through onRemind and passes the new value back.
 */
import type { ReactNode } from "react";
import { type PlanProduct, reminderDays } from "../../../protocol/store.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { Switch } from "../../ui/components/Switch.tsx";
import type { IconName } from "../../ui/icons/drawings.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
import { daysFromNow, formatDay } from "../formats.ts";
import styles from "./TrialTimeline.module.css";

interface TrialTimelineProps {
	trial: NonNullable<PlanProduct["trial"]>;
	remind: boolean;
	onRemind: (remind: boolean) => void;
}

/** What happens on which day of a trial. */
export function TrialTimeline({ trial, remind, onRemind }: TrialTimelineProps) {
	const { days, credits } = trial;
	// Counted back from the end: if reminderDays were 2, a trial of 7 days would remind on day 5.
	// A trial no longer than reminderDays gives 0 or less, and the row with its switch is left
	// out.
	const reminderDay = days - reminderDays;
	return (
		<section className={styles.timeline}>
			<h2>{appStrings.trialTitle}</h2>
			<ol>
				<Step icon="crownA" text={appStrings.trialToday}>
					{credits > 0 && appStrings.creditsCount({ count: credits })}
				</Step>
				{reminderDay > 0 && (
					<li>
						<div className={styles.reminder} data-off={!remind || undefined}>
							<span className={styles.icon}>
								<Icon name="bell" size={18} />
							</span>
							<span className={styles.texts}>
								{appStrings.trialReminder({ count: reminderDay })}
								<small>{formatDay(daysFromNow(reminderDay))}</small>
							</span>
							<Switch
								label={appStrings.trialReminder({ count: reminderDay })}
								on={remind}
								onChange={onRemind}
							/>
						</div>
					</li>
				)}
				<Step icon="star" text={appStrings.trialEnd({ count: days })}>
					{formatDay(daysFromNow(days))}
				</Step>
			</ol>
		</section>
	);
}

/**
 * One row without a switch. Children that are false, as for a trial with 0 credits, leave out the
 * small line too.
 */
function Step({
	icon,
	text,
	children,
}: {
	icon: IconName;
	text: string;
	children: ReactNode;
}) {
	return (
		<li>
			<span className={styles.icon}>
				<Icon name={icon} size={18} />
			</span>
			<span className={styles.texts}>
				{text}
				{children && <small>{children}</small>}
			</span>
		</li>
	);
}
