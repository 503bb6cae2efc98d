/*
 * Shows the user's lists of templates under tabs, one list at a time, changed by a tap or a sweep.
 * Both ways end in the same `tab` state, which decides the list that is mounted. The list of given
 * templates can also be narrowed by status.
 */
import { useState } from "react";
import type { TemplateStatus } from "../../../protocol/templates/templates.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { ChoiceRow } from "../../ui/components/ChoiceRow.tsx";
import { Tabs } from "../../ui/components/Tabs.tsx";
import { statusLabel } from "../feed/StatusChip.tsx";
import styles from "./OwnTemplates.module.css";
import { TemplatesOf } from "./TemplatesOf.tsx";
import { useSweep } from "./useSweep.ts";

type Tab = "given" | "liked" | "saved";
const statuses = ["approved", "private", "pending", "rejected"] as const;

/** The templates that the user has given, likes and keeps; guests give none. */
export function OwnTemplates({ isGuest = false }: { isGuest?: boolean }) {
	// Guests have no "given" tab, so they have to start on another one.
	const [tab, setTab] = useState<Tab>(isGuest ? "liked" : "given");
	// Kept here and not in the list, so that the choice is still there after a look at another
	// tab.
	const [status, setStatus] = useState<TemplateStatus | "all">("all");
	const tabs: { id: Tab; label: string }[] = [
		{ id: "liked", label: appStrings.liked },
		{ id: "saved", label: appStrings.saved },
	];
	// The order in this array is also the order in which a sweep goes through the tabs.
	if (!isGuest) tabs.unshift({ id: "given", label: appStrings.templates });
	const sweep = useSweep((way) => {
		// From "liked", in the middle of three, 1 leads to "saved" and -1 to "given". Past either
		// end there is no entry, and the tab stays.
		const next = tabs[tabs.findIndex(({ id }) => id === tab) + way];
		if (next) setTab(next.id);
	});
	return (
		<>
			<Tabs<Tab>
				label={appStrings.profile}
				segmented
				selected={tab}
				onSelect={setTab}
				tabs={tabs}
			/>
			<div className={styles.swept} {...sweep}>
				{tab === "given" && (
					<TemplatesOf
						key="given"
						list="given"
						source="profile_my"
						empty={
							status === "all"
								? appStrings.givenTemplatesEmpty
								: appStrings.noTemplatesFound
						}
						status={status === "all" ? undefined : status}
					>
						<ChoiceRow<TemplateStatus | "all">
							label={appStrings.templates}
							choices={[
								{ value: "all", label: appStrings.all },
								...statuses.map((value) => ({
									value,
									label: statusLabel(value),
								})),
							]}
							value={status}
							onChange={setStatus}
						/>
					</TemplatesOf>
				)}
				{tab === "liked" && (
					<TemplatesOf
						key="liked"
						list="liked"
						source="profile_liked"
						empty={appStrings.likedTemplatesEmpty}
					/>
				)}
				{tab === "saved" && (
					<TemplatesOf
						key="saved"
						list="saved"
						source="profile_saved"
						empty={appStrings.savedTemplatesEmpty}
					/>
				)}
			</div>
		</>
	);
}
