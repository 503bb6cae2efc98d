import { appStrings } from "../l10n/appStrings.ts";
import { MediaView } from "../media/view/MediaView.tsx";
import { Icon } from "../ui/icons/Icon.tsx";
import { useReducedMotion } from "../ui/motion/useReducedMotion.ts";
import { showcaseFilms } from "./demoFilms.ts";
import { editPickedMedia } from "./picker/editPickedMedia.ts";
import styles from "./Showcase.module.css";

/** A row of films that show what the editor can do; each leads to the tool that did it. */
export function Showcase() {
	const isStill = useReducedMotion();
	return (
		<section className={styles.showcase}>
			<h2>{appStrings.madeWithApp({ appName: "Klipora" })}</h2>
			<div className={styles.row}>
				{showcaseFilms.map(({ path, about, icon, tool }) => (
					<button
						key={path}
						type="button"
						className={styles.card}
						onClick={() => editPickedMedia(tool)}
					>
						<MediaView path={path} video={{ paused: isStill }} />
						<span className={styles.tool}>
							<Icon name={icon} size={20} />
							{appStrings[about]}
						</span>
					</button>
				))}
			</div>
		</section>
	);
}
