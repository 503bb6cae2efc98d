import { appStrings } from "../l10n/appStrings.ts";
import { MediaView } from "../media/view/MediaView.tsx";
import { Button } from "../ui/components/Button.tsx";
import { Icon } from "../ui/icons/Icon.tsx";
import { useReducedMotion } from "../ui/motion/useReducedMotion.ts";
import type { ToolFilm } from "./demoFilms.ts";
import styles from "./Showcase.module.css";

interface ShowcaseProps {
	title: string;
	subtitle: string;
	films: readonly ToolFilm[];
	/** Opens the editor with the tool that a film shows. */
	onTry: (film: ToolFilm) => void;
}

/** What some tools do: films in a row; where there is room, three of them beside the words. */
export function Showcase({ title, subtitle, films, onTry }: ShowcaseProps) {
	const isStill = useReducedMotion();
	const [first] = films;
	return (
		<section className={styles.showcase} aria-label={title}>
			<header>
				<h2>{title}</h2>
				<p>{subtitle}</p>
				{first && (
					<Button size="large" onClick={() => onTry(first)}>
						{appStrings.tryNow}
					</Button>
				)}
			</header>
			<div className={styles.films}>
				{films.map((film) => (
					<button
						key={film.path}
						type="button"
						className={styles.film}
						onClick={() => onTry(film)}
					>
						<span className={styles.media}>
							<MediaView path={film.path} video={{ paused: isStill }} />
						</span>
						<span className={styles.tool}>
							<Icon name={film.icon} size={24} />
							{appStrings[film.about]}
						</span>
					</button>
				))}
			</div>
		</section>
	);
}
