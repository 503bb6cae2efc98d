/*
 * Fills the screen with one template and lets a vertical scroll lead to its neighbours. The
 * templates come from a named list or from the feed of a sort, and are then narrowed by words and
 * status. Pages are loaded until the template with the given id turns up; then current is set and
 * the scroll position is put there once. From then on scrolling sets current, notes the template
 * in feed.seen and loads more near the end.
 */
import { useLayoutEffect, useRef, useState } from "react";
import type {
	TemplateSort,
	TemplateStatus,
} from "../../../protocol/templates/templates.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { Spinner } from "../../ui/components/Spinner.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { useValue } from "../../ui/useNotifier.ts";
import styles from "./FeedPager.module.css";
import { ListState } from "./ListState.tsx";
import { TemplatePage } from "./TemplatePage.tsx";
import { findTemplates, openFeed } from "./templateFeed.ts";
import { type ListName, openList, withStatus } from "./templateList.ts";

interface FeedPagerProps {
	/** The one to begin with. */
	tid: string;
	sort?: TemplateSort;
	/** What was searched for. */
	words?: string;
	/** Only those of a list, in place of all. */
	list?: ListName;
	status?: TemplateStatus;
	/** Where it was opened from. */
	source?: string;
}

/** One template fills the screen, and a swipe leads to the next. */
export default function FeedPager({
	tid,
	sort = "newest",
	words = "",
	list,
	status,
	source = "unknown",
}: FeedPagerProps) {
	const layer = useLayer();
	// Chosen once when mounted: a later change of list, sort or tid doesn't swap the feed.
	const [feed] = useState(() => (list ? openList(list, tid) : openFeed(sort)));
	const state = useValue(feed.state);
	const { templates, isLoading, hasMore, error } = state;
	// The indexes start, current and next all count in this narrowed list, not in all that the
	// feed has loaded.
	const found = withStatus(findTemplates(templates, words), status);
	const pages = useRef<HTMLDivElement>(null);
	const [current, setCurrent] = useState<number>();
	const start = found.findIndex(({ id }) => id === tid);
	const isOpen = current !== undefined;
	// Nothing more comes by itself: the last page is there, or a load has failed. An error thus
	// also ends the search for tid and shows the retry in place of the spinner.
	const isAllThere = !isLoading && (!hasMore || error !== undefined);

	useLogScreen("tpl_feed");
	// After a reload it may stand on a later page.
	useLayoutEffect(() => {
		// Once open, the start no longer matters. Otherwise a change in the list that moves it
		// would pull the user back to the first template.
		if (isOpen) return;
		// Each page that arrives changes isLoading and runs this again, so pages are fetched one
		// at a time until tid is found or none are left.
		if (start >= 0) setCurrent(start);
		else if (!isLoading && !isAllThere) void feed.loadNext();
	}, [isOpen, start, isLoading, isAllThere, feed]);
	// biome-ignore lint/correctness/useExhaustiveDependencies: from then on the finger leads
	useLayoutEffect(() => {
		const { current: element } = pages;
		// Index 0 needs no scrolling. For index 3 and pages 800 pixels high it is 2400, set before
		// the browser paints, so that no other page flashes up first.
		if (element && current) element.scrollTop = current * element.clientHeight;
	}, [isOpen]);

	const follow = (element: HTMLElement) => {
		// The change comes halfway between two pages: at a height of 800, a scrollTop of 1190
		// still gives 1 and 1210 gives 2.
		const next = Math.round(element.scrollTop / element.clientHeight);
		const template = found[next];
		// Scroll events come many times on the way to a page, and only the one that reaches
		// another index counts.
		if (current === undefined || next === current || !template) return;
		setCurrent(next);
		feed.seen = template.id;
		const dir = next > current ? "up" : "down";
		logAnalyticsEvent("tpl_feed_nav", { tid: template.id, dir, source });
		// Asks from the last but one on: with 10 found, at index 8.
		if (next >= found.length - 2) void feed.loadNext();
	};
	// Only the current page and its two neighbours are drawn. Each stands at its index times the
	// full height, which is what lets follow turn a scroll position back into an index. The
	// neighbours are inert, so they take neither focus nor taps.
	return (
		<main className={styles.pager}>
			{isOpen && found.length ? (
				<div
					ref={pages}
					className={styles.pages}
					onScroll={({ currentTarget }) => follow(currentTarget)}
				>
					{found.map(
						(template, at) =>
							Math.abs(at - current) <= 1 && (
								<section
									key={template.id}
									className={styles.page}
									style={{ insetBlockStart: `${at * 100}%` }}
									inert={at !== current}
								>
									<TemplatePage
										template={template}
										isCurrent={at === current}
									/>
								</section>
							),
					)}
				</div>
			) : (
				<div className={styles.none}>
					{isOpen || isAllThere ? (
						// Another one in its place would pass for it.
						<ListState
							state={state}
							onRetry={() =>
								"refresh" in feed ? feed.refresh() : feed.retry()
							}
						>
							<Icon name="templatesAppBar" size={48} />
						</ListState>
					) : (
						<Spinner />
					)}
				</div>
			)}
			<button
				type="button"
				className={styles.back}
				aria-label={appStrings.back}
				onClick={() => layer.close()}
			>
				<Icon name="back_arrow" size={24} />
			</button>
		</main>
	);
}
