import { appStrings } from "../l10n/appStrings.ts";
import { HomeBar } from "./HomeBar.tsx";
import styles from "./HomeScreen.module.css";
import { RecentProjects } from "./projects/RecentProjects.tsx";
import { StartButton } from "./StartButton.tsx";

/** Where the app rests: what it can do, and the way into it. */
export default function HomeScreen() {
	return (
		<div className={styles.home}>
			<HomeBar />
			<main className={styles.page}>
				<section className={styles.hero}>
					<div className={styles.words}>
						<h2>{appStrings.homeHeadline}</h2>
						<p>{appStrings.homeHeadlineHint}</p>
						<StartButton />
					</div>
				</section>
				<RecentProjects />
				<footer className={styles.maker}>{appStrings.poweredByMaker}</footer>
			</main>
		</div>
	);
}
