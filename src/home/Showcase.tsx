import { appStrings } from "../l10n/appStrings.ts";
import { MediaView } from "../media/view/MediaView.tsx";
import { Button } from "../ui/components/Button.tsx";
import { Icon } from "../ui/icons/Icon.tsx";
import { useReducedMotion } from "../ui/motion/useReducedMotion.ts";
import type { ToolFilm } from "./demoFilms.ts";
import { tryTool } from "./picker/tryTool.ts";
import styles from "./Showcase.module.css";

interface ShowcaseProps {
	title: string;
	subtitle?: string;
	films: readonly ToolFilm[];
}

/**
 * What some tools do: films in a row, or, where there is room, beside the words. A tap opens what
 * the user chooses with that tool.
 */
export function Showcase({ title, subtitle, films }: ShowcaseProps) {
	const isStill = useReducedMotion();
	const [first] = films;
	return (
		<section className={styles.showcase} aria-label={title}>
			<header>
				<h2>{title}</h2>
				{subtitle && <p>{subtitle}</p>}
				{first && (
					<Button size="large" onClick={() => tryTool(first.tool)}>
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
						onClick={() => tryTool(film.tool)}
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
