import { appStrings } from "../../../l10n/appStrings.ts";
import { Button } from "../../../ui/components/Button.tsx";
import { ProgressRing } from "../../../ui/components/ProgressRing.tsx";
import { MediaView } from "../../../ui/media/MediaView.tsx";
import { useValueOf } from "../../../ui/useNotifier.ts";
import { TimeLeft } from "../../jobs/TimeLeft.tsx";
import { projectThumbnailPath } from "../session/projectThumbnail.ts";
import styles from "./ExportProgress.module.css";
import screen from "./ExportScreen.module.css";
import type { ExportRun } from "./exportRun.ts";

export function ExportProgress({ run }: { run: ExportRun }) {
	const { engine, projectFolder } = run.session;
	const percent = useValueOf(engine.exportProgress, (progress) =>
		Math.floor(progress * 100),
	);
	return (
		<div className={screen.content}>
			<div className={screen.picture}>
				<MediaView
					path={projectThumbnailPath(projectFolder)}
					fit="contain"
					className={styles.picture}
				/>
				<span className={styles.ring}>
					<ProgressRing value={percent / 100} label={appStrings.exporting} />
				</span>
			</div>
			<div className={screen.words}>
				<h1>{appStrings.exporting}</h1>
				<TimeLeft endTime={run.endTime} />
			</div>
			<div className={screen.buttons}>
				<Button
					kind="tonal"
					tone="neutral"
					size="large"
					onClick={() => run.cancel()}
				>
					{appStrings.cancel}
				</Button>
			</div>
		</div>
	);
}
