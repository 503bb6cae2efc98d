import { appStrings } from "../../l10n/appStrings.ts";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { ProgressRing } from "../../ui/components/ProgressRing.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import type { Toolbox } from "../tools/toolbox.ts";
import { type EditorJobs, type Job, toolWork } from "./editorJobs.ts";
import styles from "./RunningJobs.module.css";
import { TimeLeft } from "./TimeLeft.tsx";

interface EditorJobsProps<E> {
	session: { jobs: EditorJobs; toolbox: Pick<Toolbox<E>, "open"> };
}

/** Those of an editor: beside an open tool, only their progress is seen. */
export function JobsOfEditor<E>({
	session: { jobs, toolbox },
}: EditorJobsProps<E>) {
	const isToolOpen = useValue(toolbox.open) !== undefined;
	return <RunningJobs jobs={jobs} isToolOpen={isToolOpen} />;
}

interface RunningJobsProps {
	jobs: Pick<EditorJobs, "running">;
	isToolOpen?: boolean;
}

/** What is being worked out beside the editing, over the picture's edge. */
export function RunningJobs({ jobs, isToolOpen = false }: RunningJobsProps) {
	return (
		<ul className={styles.jobs}>
			{useValue(jobs.running).map((job) => (
				<RunningJob
					key={job.purpose}
					job={job}
					isToolOpen={isToolOpen}
					isForTool={job.purpose === toolWork}
				/>
			))}
		</ul>
	);
}

interface RunningJobProps {
	job: Job;
	isToolOpen: boolean;
	isForTool: boolean;
}

function RunningJob({ job, isToolOpen, isForTool }: RunningJobProps) {
	const progress = useValue(job.progress);
	const needsApp = useValue(job.needsApp);
	const ring = <ProgressRing value={progress} size={28} label={job.title} />;
	// Whoever works on the picture wants to see it.
	if (isToolOpen && !isForTool) return <li className={styles.aside}>{ring}</li>;
	return (
		<li className={styles.job}>
			{ring}
			<div className={styles.text}>
				<strong>{job.title}</strong>
				{!isForTool &&
					(needsApp ? (
						<TimeLeft endTime={job.endTime} />
					) : (
						<p>{appStrings.mayCloseApp}</p>
					))}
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
