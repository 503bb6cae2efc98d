import { appStrings } from "../l10n/appStrings.ts";
import { MediaView } from "../ui/media/MediaView.tsx";
import { showcaseFilms } from "./demoFilms.ts";
import { editPickedMedia } from "./picker/editPickedMedia.ts";
import styles from "./Showcase.module.css";

/** A row of films that show what the editor can do; each leads into it. */
export function Showcase() {
	return (
		<section className={styles.showcase}>
			<h2>{appStrings.madeWithApp({ appName: "Klipora" })}</h2>
			<div className={styles.row}>
				{showcaseFilms.map(({ path, about }) => (
					<button
						key={path}
						type="button"
						className={styles.card}
						aria-label={`${appStrings.startEditing}: ${appStrings[about]}`}
						onClick={editPickedMedia}
					>
						<MediaView path={path} />
					</button>
				))}
			</div>
		</section>
	);
}
