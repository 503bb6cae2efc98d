/*
 * Merges projects and saved media into one grid and shows whatever is selected in a preview with
 * an action bar below. The list passes through panelItems, which sorts it, then through the filter
 * by kind, then through the group of the tab. State holds only ids and paths: the selected item is
 * looked up again in each render, so it follows changes to the lists. ChosenItem and
 * ProjectActionBar get the same item, so the bar acts on what is seen.
 */
import { useEffect, useRef, useState } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import type { ProjectFeatureKind } from "../../project/folders/projectFeatureKind.ts";
import { EmptyState } from "../../ui/components/EmptyState.tsx";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { Spinner } from "../../ui/components/Spinner.tsx";
import { Tabs } from "../../ui/components/Tabs.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import { ChosenItem } from "./ChosenItem.tsx";
import { useCovers } from "./covers.ts";
import { ProjectActionBar } from "./ProjectActionBar.tsx";
import styles from "./ProjectsPanel.module.css";
import { ProjectTile } from "./ProjectTile.tsx";
import { type PanelItem, panelItems, resultItem } from "./panelItems.ts";
import { projectItems } from "./projectItems.ts";
import { ResultStrip } from "./ResultStrip.tsx";
import { savedMedia } from "./savedMedia.ts";

/**
 * The keys are also the tab ids, the order of the tabs and the keys of their labels in appStrings,
 * so a new group needs a string of the same name.
 */
const groups = {
	all: () => true,
	projects: ({ project }: PanelItem) => project !== undefined,
	saved: ({ saved }: PanelItem) => saved !== undefined,
};

type Group = keyof typeof groups;

interface ProjectsPanelProps {
	label: string;
	/** Only what such tools have made. */
	kind?: ProjectFeatureKind;
	/** Of a file that was saved, or that lies in a project: it is chosen from the start. */
	path?: string;
	/** Gets what opens the chosen item in the editor. */
	onOpen: (open: () => void) => void;
	onClose: () => void;
}

/**
 * Projects and what was saved from them, newest first: a tap selects one, which is then shown large,
 * and the bar below acts on it. What was edited last is selected from the start.
 */
export function ProjectsPanel({
	label,
	kind,
	path,
	onOpen,
	onClose,
}: ProjectsPanelProps) {
	const projects = useValue(projectItems());
	// Hooks must run in each render, so an empty list stands in until the projects are there.
	useCovers(projects ?? []);
	const all = panelItems(projects ?? [], useValue(savedMedia())).filter(
		({ project, saved }) => !kind || (project ?? saved)?.kind === kind,
	);
	const [group, setGroup] = useState<Group>("all");
	// Undefined means that nothing was tapped yet and the default applies; null means that the
	// selected tile was tapped again and nothing is wanted; a string is the chosen id.
	const [chosenId, choose] = useState<string | null>();
	const isMixed = all.some(groups.projects) && all.some(groups.saved);
	// Without both sorts there are no tabs, so the group is ignored: otherwise a list could stay
	// filtered to nothing with no way back.
	const items = isMixed ? all.filter(groups[group]) : all;
	// A project's id is its folder and a saved item's id its own path, so either can begin the
	// given path. Failing that, the first project is the one edited last, as the list is sorted. A
	// chosen id that has left the list selects nothing.
	const selected =
		chosenId === undefined
			? (items.find(({ id }) => path?.startsWith(id)) ??
				items.find(groups.projects))
			: items.find(({ id }) => id === chosenId);
	const results = selected?.project?.results ?? [];
	const [wantedResult, chooseResult] = useState<string>();
	// Looking it up drops a result that was wanted in another project.
	const result = results.find((path) => path === wantedResult);
	/** What is shown large, and what the bar acts on. */
	const meant = selected && result ? resultItem(selected, result) : selected;
	const grid = useRef<HTMLDivElement>(null);

	useEffect(() => {
		// The default selection has no chosenId, so opening the panel doesn't scroll.
		if (!chosenId) return;
		grid.current
			?.querySelector("[aria-pressed=true]")
			?.scrollIntoView({ block: "nearest", behavior: "smooth" });
	}, [chosenId]);

	return (
		<div className={styles.panel}>
			<div className={styles.close}>
				<IconButton icon="close" label={appStrings.close} onClick={onClose} />
			</div>
			<header>
				<h2>{label}</h2>
				{isMixed && (
					<Tabs
						segmented
						label={label}
						tabs={(Object.keys(groups) as Group[]).map((id) => ({
							id,
							label: appStrings[id],
						}))}
						selected={group}
						onSelect={(group) => {
							setGroup(group);
							// The chosen item may be missing from the new group, so the default
							// applies again.
							choose(undefined);
						}}
					/>
				)}
			</header>
			{!projects && (
				<div className={styles.loading}>
					<Spinner />
				</div>
			)}
			{projects && !items.length && (
				<EmptyState
					icon="folder"
					title={appStrings.noProjectsYet}
					text={appStrings.noProjectsYetHint}
				/>
			)}
			{projects && items.length > 0 && (
				<>
					<div className={styles.content}>
						<div key={group} ref={grid} className={styles.grid}>
							{items.map(
								({ id, cover, label, clock, room, seconds, saved }) => (
									<ProjectTile
										key={id}
										cover={cover}
										label={label}
										clock={clock}
										room={room}
										seconds={seconds}
										saved={saved && (saved.isVideo ? "video" : "photo")}
										selected={id === selected?.id}
										onClick={() => choose(id === selected?.id ? null : id)}
									/>
								),
							)}
						</div>
						<div className={styles.chosen}>
							{results.length > 0 && (
								<ResultStrip
									results={results}
									chosen={result}
									onChoose={chooseResult}
								/>
							)}
							<ChosenItem item={meant} onOpen={onOpen} />
						</div>
					</div>
					<ProjectActionBar item={meant} onOpen={onOpen} />
				</>
			)}
		</div>
	);
}
