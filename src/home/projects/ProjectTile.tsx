import { appStrings } from "../../l10n/appStrings.ts";
import { formatMinutesSeconds } from "../../ui/formatMinutesSeconds.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
import { MediaView } from "../../ui/media/MediaView.tsx";
import styles from "./ProjectTile.module.css";

interface ProjectTileProps {
	/** A picture or video that stands for it. */
	cover: string | undefined;
	label: string;
	seconds: number | undefined;
	/** A finished film, not a project. */
	isFilm?: boolean;
	selected?: boolean;
	onClick: () => void;
}

/** A project or a saved film: what it looks like, how long it is, and its name. */
export function ProjectTile({
	cover,
	label,
	seconds,
	isFilm,
	selected,
	onClick,
}: ProjectTileProps) {
	return (
		<button
			type="button"
			className={styles.tile}
			aria-pressed={selected}
			onClick={onClick}
		>
			<span className={styles.picture}>
				{cover ? (
					<MediaView path={cover} video={{ paused: true }} />
				) : (
					<Icon name="film" size={32} />
				)}
				{(isFilm || seconds !== undefined) && (
					<span className={styles.length}>
						{isFilm && (
							<Icon name="playButton" size={10} label={appStrings.video} />
						)}
						{seconds !== undefined && formatMinutesSeconds(seconds)}
					</span>
				)}
			</span>
			<span className={styles.label}>{label}</span>
		</button>
	);
}
