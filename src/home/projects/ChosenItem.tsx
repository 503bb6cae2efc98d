/*
 * Shows the item chosen in the panel and keeps showing it while the area folds. `item` says what
 * is chosen now and `shown` what is drawn; they differ only from the loss of the choice to the end
 * of the transition. A project's tap goes through `onOpen`, so the parent decides when the editor
 * opens.
 */
import { useState } from "react";
import { HeardFilm } from "../../media/view/HeardFilm.tsx";
import { MediaView } from "../../media/view/MediaView.tsx";
import { useMediaUrl } from "../../media/view/useMediaUrl.ts";
import { formatMinutesSeconds } from "../../ui/formatMinutesSeconds.ts";
import styles from "./ChosenItem.module.css";
import type { PanelItem } from "./panelItems.ts";
import { openProject } from "./projectActions.tsx";
import { dayText } from "./projectTexts.ts";

interface ChosenItemProps {
	item: PanelItem | undefined;
	/** Gets what opens the item in the editor. */
	onOpen: (open: () => void) => void;
}

/** Unfolds to show the chosen project, which a tap opens, or the chosen photo, or to play the chosen film. */
export function ChosenItem({ item, onOpen }: ChosenItemProps) {
	// The last one stays in sight while it folds.
	const [shown, setShown] = useState(item);
	// Set while rendering, so React starts over before it draws the former item. The comparison
	// ends that after one round.
	if (item && item !== shown) setShown(item);
	return (
		<div
			className={styles.chosen}
			data-open={item !== undefined || undefined}
			onTransitionEnd={() => item || setShown(undefined)}
		>
			<div className={styles.frame}>
				{shown?.saved?.isVideo && (
					<Film key={shown.id} path={shown.id} isOpen={!!item} />
				)}
				{shown?.saved?.isVideo === false && (
					<MediaView key={shown.id} path={shown.id} fit="contain" />
				)}
				{shown?.project && (
					<button
						type="button"
						className={styles.project}
						onClick={() => onOpen(() => openProject(shown.project))}
					>
						{shown.cover && <MediaView key={shown.id} path={shown.cover} />}
						<span className={styles.words}>
							<span className={styles.name}>{shown.label}</span>
							<span>{aboutProject(shown)}</span>
						</span>
					</button>
				)}
			</div>
		</div>
	);
}

function aboutProject({
	project,
	label,
	clock,
	room,
	seconds,
}: PanelItem): string {
	// A label that is itself the day isn't repeated. Missing parts drop out with their separators,
	// but a length of 0 is still shown.
	const day = project && dayText(project.edited);
	return [
		seconds !== undefined && formatMinutesSeconds(seconds),
		day !== label && day,
		clock,
		room,
	]
		.filter(Boolean)
		.join(" · ");
}

/**
 * A component of its own, since a hook can't be called only for films.
 */
const Film = ({ path, isOpen }: { path: string; isOpen: boolean }) => (
	<HeardFilm url={useMediaUrl(path)} isShown={isOpen} />
);
