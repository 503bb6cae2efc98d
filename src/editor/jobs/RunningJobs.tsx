import { appStrings } from "../../l10n/appStrings.ts";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { ProgressRing } from "../../ui/components/ProgressRing.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import type { EditorJobs, Job } from "./editorJobs.ts";
import styles from "./RunningJobs.module.css";
import { TimeLeft } from "./TimeLeft.tsx";

/** What is being worked out beside the editing, over the picture's edge. */
export function RunningJobs({ jobs }: { jobs: EditorJobs }) {
	return (
		<ul className={styles.jobs}>
			{useValue(jobs.running).map((job) => (
				<RunningJob key={job.purpose} job={job} />
			))}
		</ul>
	);
}

function RunningJob({ job }: { job: Job }) {
	const progress = useValue(job.progress);
	const needsApp = useValue(job.needsApp);
	return (
		<li className={styles.job}>
			<ProgressRing value={progress} size={28} label={job.title} />
			<div className={styles.text}>
				<strong>{job.title}</strong>
				{needsApp ? (
					<TimeLeft endTime={job.endTime} />
				) : (
					<p>{appStrings.mayCloseApp}</p>
				)}
			</div>
			<IconButton
				icon="close"
				label={appStrings.cancel}
				size={18}
				onClick={job.cancel}
			/>
		</li>
	);
}
