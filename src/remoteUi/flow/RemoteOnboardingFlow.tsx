import {
	type ReactNode,
	useCallback,
	useEffect,
	useLayoutEffect,
	useMemo,
	useRef,
	useState,
} from "react";
import { flushSync } from "react-dom";
import { Real } from "../../../protocol/remoteUi/library.ts";
import { useReducedMotion } from "../../ui/motion/useReducedMotion.ts";
import { useHeldBack } from "../../ui/overlay/useLayer.ts";
import type { OnEvent } from "../runtime/arguments.ts";
import { FlowPageView, type HearPage } from "./FlowPageView.tsx";
import { branchDataOf, pagesOf, selectionOf } from "./flowPages.ts";
import styles from "./RemoteOnboardingFlow.module.css";
import type { RemoteFlow } from "./remoteFlow.ts";
import { useSurroundings } from "./useSurroundings.ts";

type EventData = Record<string, unknown>;

/** Hears by which event the flow ended. */
export type OnFlowDone = (
	event: "next" | "upload" | "skip",
	data: EventData,
) => void;

interface RemoteOnboardingFlowProps {
	flow: Pick<RemoteFlow, "screens" | "branch" | "progressHeader">;
	/** What the screens say (see `remoteUiTexts`). */
	texts: Readonly<Record<string, unknown>>;
	/** What a page shows whose document is wrong. */
	fallbackPage: () => ReactNode;
	onEvent: OnEvent;
	/** Called once. */
	onDone: OnFlowDone;
}

/** Only the page that is looked at leads anywhere. */
const leading = ["next", "upload", "back", "skip", "selection"];

/** Screens that are documents, side by side; what they tell turns the pages. */
export function RemoteOnboardingFlow({
	flow,
	texts,
	fallbackPage,
	onEvent,
	onDone,
}: RemoteOnboardingFlowProps) {
	const pager = useRef<HTMLDivElement>(null);
	const [current, setCurrent] = useState(0);
	const [selected, setSelected] = useState<readonly number[]>([]);
	const isDone = useRef(false);
	const isStill = useReducedMotion();
	const surroundings = useSurroundings(pager);
	const pages = useMemo(() => pagesOf(flow, selected), [flow, selected]);
	const data = useMemo(
		() =>
			pages.map(({ hasHeader }, index) => ({
				...texts,
				...surroundings,
				// The header keeps clear of it.
				...(hasHeader && { safeTop: new Real(0) }),
				...branchDataOf(pages, index),
				...(selected.length === 1 && { chosen: selected[0] }),
			})),
		[pages, texts, surroundings, selected],
	);

	const goTo = (index: number) => {
		const page = pager.current?.children[index];
		if (!(page instanceof HTMLElement)) return;
		const isChosen = page.dataset.chosen !== undefined;
		// Counts from the first page, also where pages follow to the left.
		pager.current?.scrollTo({
			left: page.offsetLeft,
			behavior: isChosen || isStill ? "instant" : "smooth",
		});
	};
	useHeldBack(current > 0, () => goTo(current - 1));
	const end: OnFlowDone = (event, data) => {
		if (isDone.current) return;
		isDone.current = true;
		onDone(event, data);
	};
	const select = (data: EventData) => {
		const chosen = selectionOf(flow, data.selected);
		if (chosen && current === flow.branch?.afterIndex) setSelected(chosen);
	};
	const hear = (index: number, name: string, data: EventData) => {
		if (index !== current && leading.includes(name)) return;
		onEvent(name, data);
		if (name === "next" || name === "upload") {
			// The chosen pages are there before one of them is turned to.
			flushSync(() => select(data));
			if (current + 1 < (pager.current?.childElementCount ?? 0))
				goTo(current + 1);
			else end(name, data);
		} else if (name === "selection") select(data);
		else if (name === "back") goTo(current - 1);
		else if (name === "skip") end(name, data);
	};
	const latest = useRef({ hear, onEvent });
	useLayoutEffect(() => {
		latest.current = { hear, onEvent };
	});
	const hearPage = useCallback<HearPage>(
		(index, name, data) => latest.current.hear(index, name, data),
		[],
	);
	useEffect(() => {
		latest.current.onEvent("pageShow", { index: current });
		const page = pager.current?.children[current] as HTMLElement | undefined;
		const { activeElement, body } = document;
		// What was pressed to turn the page lies on the one before.
		if (page?.contains(activeElement)) return;
		if (activeElement === body || pager.current?.contains(activeElement))
			page?.focus({ preventScroll: true });
	}, [current]);

	return (
		<div
			ref={pager}
			className={styles.pages}
			onScroll={({ currentTarget: { scrollLeft, clientWidth } }) =>
				setCurrent(Math.round(Math.abs(scrollLeft) / clientWidth))
			}
		>
			{pages.map(({ key, screen, branchIndex, hasHeader }, index) => (
				<FlowPageView
					key={key}
					index={index}
					count={pages.length}
					isCurrent={index === current}
					isChosen={branchIndex !== undefined}
					hasHeader={hasHeader}
					pager={pager}
					screen={screen}
					data={data[index] as EventData}
					fallback={fallbackPage}
					hear={hearPage}
				/>
			))}
		</div>
	);
}
