/*
 * Shows a grid of what the tools of one kind have made. Running jobs come from jobWorks and
 * finished files from useCreations, so the grid follows both while it is open. Jobs belong here if
 * their output path starts with the folder path, and they stand before the finished items. A tap
 * on a finished tile opens the card of showCreation over the grid; a tile still in the making
 * can't be tapped.
 */
import { useEffect, useEffectEvent } from "react";
import type { SavedItem } from "../../home/projects/savedMedia.ts";
import { projectKindLabel } from "../../jobs/featureLabel.ts";
import { jobWorks } from "../../jobs/followJobs.ts";
import type { JobWork } from "../../jobs/jobWork.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { MediaView } from "../../media/view/MediaView.tsx";
import { projectFeatureFromName } from "../../project/folders/projectFeatureKind.ts";
import { EmptyState } from "../../ui/components/EmptyState.tsx";
import { ProgressRing } from "../../ui/components/ProgressRing.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import { AppScreenScaffold } from "../../ui/screen/AppScreenScaffold.tsx";
import { TopBar } from "../../ui/screen/TopBar.tsx";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { showCreation } from "./CreationCard.tsx";
import styles from "./CreationsScreen.module.css";
import { useCreations } from "./useCreations.ts";

export interface CreationsArguments {
	/** Where the tools of one kind keep what they make. */
	folderPath: string;
	/** Seen up close from the start. */
	selectedImagePath?: string;
}

/** All that the tools of one kind have made, and are still making, newest first. */
export default function CreationsScreen({
	folderPath,
	selectedImagePath,
}: CreationsArguments) {
	// "projects/avatar/" splits into "projects", "avatar" and an empty string, so the name of the
	// kind is at index 1. Where projectFeatureFromName finds no kind, it is treated as "edit".
	const kind = projectFeatureFromName(folderPath.split("/")[1]) ?? "edit";
	// Finished items are chosen by kind, but the jobs below by folder path, so a new caller must
	// pass a path that belongs to the kind.
	const creations = useCreations(kind);
	// Home tells why others have failed.
	const making = useValue(jobWorks).filter(
		({ job }) =>
			job?.outputPath.startsWith(folderPath) && job.state !== "failed",
	);
	useLogScreen("folder_view");
	// As an effect event it reads the current props without being a dependency, which lets the
	// effect below keep an empty list.
	const begin = useEffectEvent(() => {
		if (selectedImagePath) showCreation(selectedImagePath, folderPath);
	});
	// On mounting only: a later change of selectedImagePath opens no second card, and closing the
	// card doesn't bring it back.
	useEffect(() => begin(), []);
	return (
		<AppScreenScaffold bar={<TopBar title={projectKindLabel(kind)} />}>
			{creations.length || making.length ? (
				<ul className={styles.grid}>
					{making.toReversed().map((work) => (
						<li key={work.purpose}>
							<MakingTile work={work} />
						</li>
					))}
					{creations.map((item) => (
						<li key={item.path}>
							<CreationTile
								item={item}
								onClick={() => showCreation(item.path, folderPath)}
							/>
						</li>
					))}
				</ul>
			) : (
				<EmptyState icon="folder" title={appStrings.nothingHereYet} />
			)}
		</AppScreenScaffold>
	);
}

interface CreationTileProps {
	item: SavedItem;
	onClick: () => void;
}

/**
 * The tile has no text, so the aria-label names it as video or photo. The cover is preferred to
 * the file itself where there is one.
 */
const CreationTile = ({ item, onClick }: CreationTileProps) => (
	<button
		type="button"
		className={styles.tile}
		aria-label={appStrings[item.isVideo ? "video" : "photo"]}
		onClick={onClick}
	>
		<MediaView path={item.cover ?? item.path} video={{ paused: true }} />
		{item.isVideo && (
			<span className={styles.film}>
				<Icon name="playButton" size={12} />
			</span>
		)}
	</button>
);

/** What the server is still at work on. */
function MakingTile({ work }: { work: JobWork }) {
	// Progress has a notifier of its own. Reading it here rather than in the screen lets a step
	// forward render this tile without the whole grid.
	const progress = useValue(work.progress);
	return (
		<div className={styles.tile}>
			{work.picture && <MediaView path={work.picture} />}
			<span className={styles.making}>
				<ProgressRing
					value={progress}
					size={72}
					label={appStrings.processing}
				/>
			</span>
		</div>
	);
}
