/*
 * Frames one document as a page of a flow and ties it to its place. What the document tells, and
 * the back and skip buttons around it, go through one callback that puts the page's index in front
 * and hands the event to the flow. Widgets inside learn of their page through a context.
 */
import {
	memo,
	type ReactNode,
	type RefObject,
	useCallback,
	useMemo,
	useRef,
} from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { Button } from "../../ui/components/Button.tsx";
import { RemoteScreenHost } from "../RemoteScreenHost.tsx";
import type { OnEvent } from "../runtime/arguments.ts";
import { FlowPageScope } from "./flowPage.ts";
import { OnboardingStepHeader } from "./OnboardingStepHeader.tsx";
import styles from "./RemoteOnboardingFlow.module.css";

/** Hears what a page tells, and which one it is. */
export type HearPage = (index: number, ...event: Parameters<OnEvent>) => void;

interface FlowPageViewProps {
	index: number;
	count: number;
	isCurrent: boolean;
	/** It is there because of what was chosen. */
	isChosen: boolean;
	hasHeader: boolean;
	pager: RefObject<HTMLElement | null>;
	screen: string;
	data: Readonly<Record<string, unknown>>;
	fallback: () => ReactNode;
	hear: HearPage;
}

/** A page with the way out that no document can leave away. */
export const FlowPageView = memo(function FlowPageView({
	index,
	count,
	isCurrent,
	isChosen,
	hasHeader,
	pager,
	screen,
	data,
	fallback,
	hear,
}: FlowPageViewProps) {
	// A ref, so that writing a choice renders nothing; it outlasts a new document on this page.
	const chosen = useRef<readonly number[]>(undefined);
	// Stays the same object while its parts do, or each render here would also render the widgets
	// that use the scope.
	const scope = useMemo(
		() => ({ index, isCurrent, pager, chosen }),
		[index, isCurrent, pager],
	);
	const onEvent = useCallback<OnEvent>(
		(...event) => hear(index, ...event),
		[hear, index],
	);
	const skip = (
		<Button
			size="small"
			kind="plain"
			tone="neutral"
			className={styles.skip}
			onClick={() => onEvent("skip", {})}
		>
			{appStrings.skip}
		</Button>
	);
	// A page out of sight is inert, so neither pointer nor Tab gets into it. tabIndex -1 lets the
	// flow focus the section by script. data-chosen is left out rather than false, as the flow
	// asks whether it is there.
	return (
		<section
			className={styles.page}
			data-chosen={isChosen || undefined}
			aria-label={appStrings.stepCounter({
				step: `${index + 1}`,
				count: `${count}`,
			})}
			tabIndex={-1}
			inert={!isCurrent}
		>
			{hasHeader ? (
				<OnboardingStepHeader
					step={index}
					count={count}
					onBack={() => onEvent("back", {})}
				>
					{skip}
				</OnboardingStepHeader>
			) : (
				<div className={styles.corner}>{skip}</div>
			)}
			<div className={styles.screen}>
				<FlowPageScope value={scope}>
					<RemoteScreenHost
						screen={screen}
						data={data}
						fallback={fallback}
						onEvent={onEvent}
					/>
				</FlowPageScope>
			</div>
		</section>
	);
});
