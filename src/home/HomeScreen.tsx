import { appStrings } from "../l10n/appStrings.ts";
import { Button } from "../ui/components/Button.tsx";
import { AiTools } from "./AiTools.tsx";
import { AboutSection } from "./about/AboutSection.tsx";
import { eraserFilms, lookFilms, textFilms } from "./demoFilms.ts";
import { HeaderCarousel } from "./HeaderCarousel.tsx";
import { HomeBar } from "./HomeBar.tsx";
import { HomeJobs } from "./HomeJobs.tsx";
import styles from "./HomeScreen.module.css";
import { editPickedMedia } from "./picker/editPickedMedia.ts";
import { editPickedPhoto } from "./picker/editPickedPhoto.ts";
import { RecentProjects } from "./projects/RecentProjects.tsx";
import { Showcase } from "./Showcase.tsx";
import { StartButtons } from "./StartButtons.tsx";
import { StyleShow } from "./StyleShow.tsx";
import { canShareApp, shareApp } from "./shareApp.ts";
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
				<Showcase
					title={appStrings.homeTextSection}
					subtitle={appStrings.homeTextSubtitle}
					films={textFilms}
					onTry={({ tool }) => void editPickedMedia(tool)}
				/>
				<Showcase
					title={appStrings.homeLooksSection}
					subtitle={appStrings.homeLooksSubtitle}
					films={lookFilms}
					onTry={({ tool }) => void editPickedMedia(tool)}
				/>
				<Showcase
					title={appStrings.homeEraserSection}
					subtitle={appStrings.homeEraserSubtitle}
					films={eraserFilms}
					onTry={({ tool }) => void editPickedPhoto(tool)}
				/>
				<footer className={styles.footer}>
					<Button kind="tonal" tone="neutral" icon="info" onClick={showTour}>
						{appStrings.tutorial}
					</Button>
					{canShareApp() && (
						<Button
							kind="tonal"
							tone="neutral"
							icon="shareButton"
							onClick={shareApp}
						>
							{appStrings.shareSlogan}
						</Button>
					)}
					<AboutSection />
					<p>{appStrings.poweredByMaker}</p>
				</footer>
			</main>
		</div>
	);
}
