/*
 * Shows a film while it is exported: the preview, a ring for the share that is done, the time left
 * and a button that cancels the run. While a face job is running, title, progress and end time are
 * taken from it, otherwise from the export itself.
 */
import { TimeLeft } from "../../../jobs/TimeLeft.tsx";
import { appStrings } from "../../../l10n/appStrings.ts";
import { PreviewCanvas } from "../../../media/preview/PreviewCanvas.tsx";
import { Button } from "../../../ui/components/Button.tsx";
import { ProgressRing } from "../../../ui/components/ProgressRing.tsx";
import { useValueOf } from "../../../ui/useNotifier.ts";
import { isFaceJob } from "../session/filmFaces.ts";
import styles from "./ExportProgress.module.css";
import screen from "./ExportScreen.module.css";
import type { ExportRun } from "./exportRun.ts";

export function ExportProgress({ run }: { run: ExportRun }) {
	const { engine } = run.session;
	// Nobody is shown whose face was still to be found.
	const faces = useValueOf(run.session.jobs.running, (jobs) =>
		jobs.find(isFaceJob),
	);
	// When the face job is gone, the ring changes over to the engine's own progress, so it may
	// fall back.
	const { title, progress, endTime } = faces ?? {
		title: appStrings.exporting,
		progress: engine.exportProgress,
		endTime: run.endTime,
	};
	// Rounded down to whole percents: 0.999 gives 99, so the ring is not full before the share
	// reaches 1.
	const percent = useValueOf(progress, (share) => Math.floor(share * 100));
	return (
		<main className={screen.content}>
			<div className={screen.picture}>
				<div className={styles.film}>
					<PreviewCanvas />
				</div>
				<span className={styles.ring}>
					<ProgressRing value={percent / 100} label={title} />
				</span>
			</div>
			<div className={screen.words}>
				<h1>{title}</h1>
				<TimeLeft endTime={endTime} />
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
		</main>
	);
}
