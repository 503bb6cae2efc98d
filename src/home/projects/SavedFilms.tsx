/*
 * Lists the files of one local folder as tiles, newest first, and opens a film on a tap. The list
 * lives in the state of useSavedFilms, which reads the folder anew whenever the watch reports a
 * change.
 */
import { useEffect, useState } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import {
	listLocalFiles,
	localFileInfo,
} from "../../platform/files/localFiles.ts";
import { watchLocalFolder } from "../../platform/files/localFolders.ts";
import { MediaView } from "../../ui/media/MediaView.tsx";
import tile from "./ProjectTile.module.css";
import { whenText } from "./projectTexts.ts";
import styles from "./SavedFilms.module.css";
import { showFilm } from "./showFilm.tsx";

/** The films that were saved to the device, as they were then; nothing while there are none. */
export function SavedFilms() {
	const films = useSavedFilms();
	if (!films.length) return null;
	return (
		<section>
			<h2 className={styles.title}>{appStrings.savedVideos}</h2>
			<div className={styles.grid}>
				{films.map(({ path, saved }) => (
					<button
						key={path}
						type="button"
						className={tile.open}
						aria-label={`${appStrings.play}: ${whenText(saved)}`}
						onClick={() => showFilm(path)}
					>
						<span className={tile.picture}>
							<MediaView path={path} video={{ paused: true }} />
						</span>
						<time className={tile.when}>{whenText(saved)}</time>
					</button>
				))}
			</div>
		</section>
	);
}

const folder = "projects/videoEdit/";

function useSavedFilms() {
	// Passed uncalled, so React reads the folder for the first render only.
	const [films, setFilms] = useState(listSavedFilms);
	useEffect(() => {
		const update = () => setFilms(listSavedFilms());
		// Catches what changed between the first render and this effect, before the watch began.
		update();
		// What the watch returns becomes the effect's cleanup.
		return watchLocalFolder(folder, update);
	}, []);
	return films;
}

function listSavedFilms() {
	// A file without info counts as 0 and goes last: times 300, none and 500 give 500, 300, 0.
	return listLocalFiles(folder)
		.map((path) => ({ path, saved: localFileInfo(path)?.modified ?? 0 }))
		.sort((a, b) => b.saved - a.saved);
}
