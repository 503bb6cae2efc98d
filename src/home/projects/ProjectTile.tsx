import { appStrings } from "../../l10n/appStrings.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
import { MediaView } from "../../ui/media/MediaView.tsx";
import styles from "./ProjectTile.module.css";

interface ProjectTileProps {
	/** A picture or video that stands for it. */
	preview: string | undefined;
	label: string;
	/** Tells it from others of that name. */
	hint?: string;
	/** A finished film, not a project. */
	isFilm?: boolean;
	selected?: boolean;
	onClick: () => void;
}

/** A project or a saved film: what it looks like, and its name. */
export function ProjectTile({
	preview,
	label,
	hint,
	isFilm,
	selected,
	onClick,
}: ProjectTileProps) {
	return (
		<button
			type="button"
			className={styles.tile}
			title={hint}
			aria-pressed={selected}
			onClick={onClick}
		>
			<span className={styles.picture}>
				{preview ? (
					<MediaView path={preview} video={{ paused: true }} />
				) : (
					<Icon name="film" size={32} />
				)}
				{isFilm && (
					<span className={styles.film}>
						<Icon name="playButton" size={14} label={appStrings.video} />
					</span>
				)}
			</span>
			<span className={styles.label}>{label}</span>
		</button>
	);
}
