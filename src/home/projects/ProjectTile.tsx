import { appStrings } from "../../l10n/appStrings.ts";
import { MediaView } from "../../media/view/MediaView.tsx";
import { formatMinutesSeconds } from "../../ui/formatMinutesSeconds.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
import styles from "./ProjectTile.module.css";

interface ProjectTileProps {
	/** A picture or video that stands for it. */
	cover: string | undefined;
	label: string;
	clock?: string;
	/** How much room it takes. */
	room?: string;
	seconds: number | undefined;
	/** Something finished, not a project. */
	saved?: "video" | "photo";
	selected?: boolean;
	onClick: () => void;
}

/** A project, or a saved film or photo: what it looks like, how long it is, and its name. */
export function ProjectTile({
	cover,
	label,
	clock,
	room,
	seconds,
	saved,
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
					<span className={styles.coming}>
						<Icon
							name={seconds === undefined ? "imageIcon" : "film"}
							size={32}
						/>
					</span>
				)}
				{(saved || seconds !== undefined) && (
					<span className={styles.length}>
						{saved && (
							<Icon
								name={saved === "video" ? "playButton" : "imageIcon"}
								size={saved === "video" ? 10 : 14}
								label={appStrings[saved]}
							/>
						)}
						{seconds !== undefined && formatMinutesSeconds(seconds)}
					</span>
				)}
			</span>
			<span className={styles.label}>{label}</span>
			{clock && <span className={styles.clock}>{clock}</span>}
			{room && <span className={styles.clock}>{room}</span>}
		</button>
	);
}
