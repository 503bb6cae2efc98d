import { type ReactNode, useCallback, useRef, useState } from "react";
import type {
	TemplateCard,
	TemplateStatus,
} from "../../../protocol/templates/templates.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { EmptyState } from "../../ui/components/EmptyState.tsx";
import { navigateToRoute } from "../../ui/routes/routes.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import { ListState } from "../feed/ListState.tsx";
import { showInGrid, TemplateGrid } from "../feed/TemplateGrid.tsx";
import { knownList, type ListName, withStatus } from "../feed/templateList.ts";
import styles from "./TemplatesOf.module.css";

interface TemplatesOfProps {
	list: ListName;
	/** How the page is called where a template was opened from it. */
	source: string;
	/** What is said where there are none. */
	empty: string;
	status?: TemplateStatus;
	/** Above them, when there are any. */
	children?: ReactNode;
}

/** A list of templates that one looks through like the feed. */
export function TemplatesOf({
	list: name,
	source,
	empty,
	status,
	children,
}: TemplatesOfProps) {
	const [list] = useState(() => knownList(name));
	const state = useValue(list.state);
	const { templates } = state;
	const around = useRef<HTMLDivElement>(null);
	const shown = withStatus(templates, status);
	const open = useCallback(
		async ({ id: tid }: TemplateCard) => {
			logAnalyticsEvent("tpl_card_tap", { source, tid });
			list.seen = tid;
			await navigateToRoute("page_template_feed", {
				tid,
				list: name,
				status,
				source,
			});
			const found = withStatus(list.state.value.templates, status);
			showInGrid(
				around.current,
				found.findIndex(({ id }) => id === list.seen),
			);
			// The user may have liked others meanwhile, or deleted some.
			await list.refresh();
		},
		[list, name, status, source],
	);
	if (shown.length || (templates.length && children))
		return (
			<div ref={around} className={styles.some}>
				{children}
				{shown.length ? (
					<TemplateGrid
						key={status}
						templates={shown}
						onOpen={open}
						withStatus={name === "given"}
					/>
				) : (
					<EmptyState icon="templatesAppBar" title={empty} />
				)}
			</div>
		);
	return (
		<div className={styles.none}>
			<ListState state={state} onRetry={() => list.refresh()}>
				<EmptyState icon="templatesAppBar" title={empty} />
			</ListState>
		</div>
	);
}
