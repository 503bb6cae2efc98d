/*
 * Shows a grid of templates that can be searched and sorted, and that grows as its end comes near.
 * One feed object holds the loaded templates, and its state redraws both the screen and EndOfFeed.
 * A search filters only what has been loaded, while another sort puts a new feed in place.
 * EndOfFeed asks that feed for its next page. Opening a card hands its id, the sort and the words
 * to the pager, and on return feed.seen tells which card to bring into sight.
 */
import { useCallback, useEffect, useRef, useState } from "react";
import type { TemplateCard } from "../../../protocol/templates/templates.ts";
import {
	buildAssetIndex,
	shippedAssetsIn,
} from "../../backend/storage/assetIndex.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { keepOffline } from "../../platform/offline/keepOffline.ts";
import { EmptyState } from "../../ui/components/EmptyState.tsx";
import { TextField } from "../../ui/components/TextField.tsx";
import { navigateToRoute } from "../../ui/routes/routes.tsx";
import { AppScreenScaffold } from "../../ui/screen/AppScreenScaffold.tsx";
import { TopBar } from "../../ui/screen/TopBar.tsx";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { ProfileButton } from "../profile/ProfileButton.tsx";
import styles from "./BrowseScreen.module.css";
import { ListState } from "./ListState.tsx";
import { SortMenu } from "./SortMenu.tsx";
import { showInGrid, TemplateGrid } from "./TemplateGrid.tsx";
import { findTemplates, newFeed, type TemplateFeed } from "./templateFeed.ts";

/** All templates, to look around and search in. */
export default function BrowseScreen() {
	const [feed, setFeed] = useState(() => newFeed("newest"));
	const [words, setWords] = useState("");
	const { templates } = useValue(feed.state);
	const page = useRef<HTMLDivElement>(null);
	useLogScreen("tpl_browse");
	useEffect(() => {
		void keepOffline(templatesWithoutFilms);
	}, []);

	// The loaded templates are read from feed.state.value when needed, so a new page doesn't
	// change this callback. The memoized blocks and cards compare onOpen and would otherwise all
	// render again.
	const open = useCallback(
		async ({ id: tid }: TemplateCard) => {
			logAnalyticsEvent("tpl_card_tap", { source: "browse", tid });
			const { sort } = feed;
			// Set before leaving, so that a return without any swipe still finds the card that was
			// tapped.
			feed.seen = tid;
			await navigateToRoute("page_template_feed", {
				tid,
				sort,
				words,
				source: "browse",
			});
			// Whoever has gone on to others comes back to where those are.
			const found = findTemplates(feed.state.value.templates, words);
			// When the template seen last isn't among those found, the index is -1, and showInGrid
			// then does nothing.
			showInGrid(
				page.current,
				found.findIndex(({ id }) => id === feed.seen),
			);
		},
		[feed, words],
	);
	return (
		<AppScreenScaffold
			bar={
				<TopBar title={appStrings.templates}>
					<ProfileButton />
				</TopBar>
			}
		>
			<div ref={page} className={styles.page}>
				<div className={styles.search}>
					<TextField
						type="search"
						icon="search"
						placeholder={appStrings.searchTemplates}
						value={words}
						onChange={setWords}
					/>
					<SortMenu
						sort={feed.sort}
						onSort={(sort) => {
							if (sort === feed.sort) return;
							logAnalyticsEvent("tpl_sort_pick", { mode: sort });
							// The grid's key contains the sort, so it is mounted anew and keeps no
							// drawn blocks of the former order.
							setFeed(newFeed(sort));
							page.current?.scrollIntoView();
						}}
					/>
				</div>
				<TemplateGrid
					key={feed.sort + words}
					templates={findTemplates(templates, words)}
					onOpen={open}
				/>
				<EndOfFeed feed={feed} words={words} />
			</div>
		</AppScreenScaffold>
	);
}

/** Below the templates: what is on its way, what has failed, or that there are none. */
function EndOfFeed({ feed, words }: { feed: TemplateFeed; words: string }) {
	const state = useValue(feed.state);
	const { templates } = state;
	const end = useRef<HTMLDivElement>(null);
	// biome-ignore lint/correctness/useExhaustiveDependencies: after each page it may still be in sight
	useEffect(() => {
		if (!end.current) return;
		const observer = new IntersectionObserver(
			(entries) => {
				// Several entries may have queued up, oldest first, so the last one tells where
				// the end stands now.
				if (entries.at(-1)?.isIntersecting) void feed.loadNext();
			},
			{ scrollMargin: "600px" } as IntersectionObserverInit,
		);
		// A new observer reports once right away. As the effect runs again when the templates
		// change, a page too short to push the end out of reach is followed by the next one.
		observer.observe(end.current);
		return () => observer.disconnect();
	}, [feed, templates]);
	// This counts what the search leaves, not what is loaded. While more is loading or after an
	// error, ListState shows that in place of the empty message.
	const isEmpty = !findTemplates(templates, words).length;
	return (
		<div ref={end} className={isEmpty ? styles.middle : styles.end}>
			<ListState state={state} onRetry={() => feed.retry()}>
				{isEmpty && (
					<EmptyState
						icon="templatesAppBar"
						title={appStrings.noTemplatesFound}
					/>
				)}
			</ListState>
		</div>
	);
}

async function templatesWithoutFilms(): Promise<string[]> {
	await buildAssetIndex();
	const files = shippedAssetsIn("assets/templates/");
	// Only the ending counts: a.jpg stays and a.mp4 is left out.
	return files.filter((path) => !path.endsWith(".mp4"));
}
