import { appStrings } from "../l10n/appStrings.ts";
import { Button } from "../ui/components/Button.tsx";
import { AiTools } from "./AiTools.tsx";
import { AboutSection } from "./about/AboutSection.tsx";
import { HeaderCarousel } from "./HeaderCarousel.tsx";
import { HomeBar } from "./HomeBar.tsx";
import { HomeJobs } from "./HomeJobs.tsx";
import styles from "./HomeScreen.module.css";
import { RecentProjects } from "./projects/RecentProjects.tsx";
import { Showcases } from "./Showcases.tsx";
import { StartButtons } from "./StartButtons.tsx";
import { StyleShow } from "./StyleShow.tsx";
import { shareApp } from "./shareApp.ts";
import { Templates } from "./Templates.tsx";

/** Where the app rests: the way into the editor, the user's work, and what can be made. */
export default function HomeScreen({ showTour }: { showTour: () => void }) {
	return (
		<div className={styles.home}>
			<HomeBar />
			<main className={styles.page}>
				<section className={styles.hero}>
					<HeaderCarousel />
					<div className={styles.start}>
						<div className={styles.words}>
							<h2>{appStrings.homeHeadline}</h2>
							<p>{appStrings.homeHeadlineHint}</p>
						</div>
						<StartButtons />
					</div>
				</section>
				<AiTools />
				<HomeJobs />
				<RecentProjects />
				<Templates />
				<StyleShow />
				<Showcases />
				<footer className={styles.footer}>
					<Button kind="tonal" tone="neutral" icon="info" onClick={showTour}>
						{appStrings.tutorial}
					</Button>
					<Button
						kind="tonal"
						tone="neutral"
						icon="shareButton"
						onClick={shareApp}
					>
						{appStrings.shareSlogan}
					</Button>
					<AboutSection />
					<p>{appStrings.poweredByMaker}</p>
				</footer>
			</main>
		</div>
	);
}
