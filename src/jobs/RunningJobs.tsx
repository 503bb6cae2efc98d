/*
 * Lists jobs as rows that each follow their own job: a row subscribes to the job's progress and
 * stage, and from the stage it picks the sign, the hint and what closing means. A stage that is an
 * object means failure, and one with a result in it also offers to place or save what was made.
 * Closing goes through a question first where something would be lost.
 */
import { appStrings } from "../l10n/appStrings.ts";
import { saveResultToDevice } from "../media/gallery/saveResultToDevice.ts";
import { MediaView } from "../media/view/MediaView.tsx";
import { mediaKindOfPath } from "../media/view/mediaKind.ts";
import { Button } from "../ui/components/Button.tsx";
import { IconButton } from "../ui/components/IconButton.tsx";
import { ProgressRing } from "../ui/components/ProgressRing.tsx";
import { Icon } from "../ui/icons/Icon.tsx";
import { useValue } from "../ui/useNotifier.ts";
import { askToSignIn } from "./AskToSignIn.tsx";
import { agreesToDiscard } from "./agreesToDiscard.ts";
import { agreesToStop } from "./agreesToStop.ts";
import type { Job } from "./job.ts";
import styles from "./RunningJobs.module.css";
import { TimeLeft } from "./TimeLeft.tsx";

interface RunningJobsProps {
	jobs: readonly Job[];
	/** The user is busy with something else: only how far each is can be seen. */
	areAside?: boolean;
	/** As a list of its own, where what each is for needs to be seen. */
	showPictures?: boolean;
}

/** What is being worked out while the user does other things. */
export function RunningJobs({
	jobs,
	areAside = false,
	showPictures = false,
}: RunningJobsProps) {
	return (
		<ul className={showPictures ? styles.list : styles.jobs}>
			{jobs.map((job) => (
				<RunningJob
					key={job.purpose}
					job={job}
					isAside={areAside && !job.isAwaited}
					picture={showPictures ? job.picture : undefined}
				/>
			))}
		</ul>
	);
}

interface RunningJobProps {
	job: Job;
	isAside: boolean;
	picture: string | undefined;
}

function RunningJob({ job, isAside, picture }: RunningJobProps) {
	const progress = useValue(job.progress);
	const stage = useValue(job.stage);
	// Every other stage is a plain string, so the type alone tells a failure.
	const hasFailed = typeof stage === "object";
	const sign = hasFailed ? (
		<span className={styles.failed}>
			<Icon name="error" size={28} label={appStrings.processingFailed} />
		</span>
	) : (
		<ProgressRing value={progress} size={28} label={job.title} />
	);
	// Both notifiers are read above this return, since hooks have to run in the same order whether
	// the row is aside or not.
	if (isAside) return <li className={styles.aside}>{sign}</li>;
	return (
		<li className={styles.job}>
			{picture && (
				<span className={styles.picture}>
					<MediaView path={picture} video={{ paused: true }} />
				</span>
			)}
			{sign}
			<div className={styles.text}>
				<strong>{job.title}</strong>
				{!job.isAwaited && <JobHint job={job} />}
			</div>
			<IconButton
				icon="close"
				label={hasFailed ? appStrings.dismiss : appStrings.cancel}
				size={18}
				onClick={() => cancel(job)}
			/>
		</li>
	);
}

function JobHint({ job }: { job: Job }) {
	const stage = useValue(job.stage);
	if (stage === "here") return <TimeLeft endTime={job.endTime} />;
	if (stage === "away") return <p>{appStrings.mayCloseApp}</p>;
	if (stage === "unconnected") return <p>{appStrings.waitsForConnection}</p>;
	if (stage === "heldBack") return <p>{appStrings.resultHeldBack}</p>;
	if (stage === "signedOut")
		return (
			<Button kind="plain" size="small" onClick={askToSignIn}>
				{appStrings.signIn}
			</Button>
		);
	// The strings are all dealt with above, which leaves the failure. A new string in JobStage
	// needs its own branch before this.
	return (
		<>
			<p>{stage.failure}</p>
			{stage.result && <LeftResult job={job} path={stage.result} />}
		</>
	);
}

/** What can be done with a result that could not be put in place. */
function LeftResult({ job, path }: { job: Job; path: string }) {
	// A path of unknown kind can't be saved to the gallery from here, so only the retry is
	// offered.
	const kind = mediaKindOfPath(path);
	return (
		<div className={styles.result}>
			<Button kind="plain" size="small" onClick={job.placeAgain}>
				{appStrings.retry}
			</Button>
			{kind !== "unknown" && (
				<Button
					kind="plain"
					size="small"
					onClick={() =>
						saveResultToDevice(kind === "video" ? "videoEdit" : "edit", path)
					}
				>
					{appStrings.save}
				</Button>
			)}
		</div>
	);
}

async function cancel(job: Job): Promise<void> {
	// Read at the tap, since the stage may have changed after the row was drawn.
	const { value: stage } = job.stage;
	const isLost = typeof stage === "object" && stage.result !== undefined;
	// A failure that left a result asks about discarding it; all else, a failure without one
	// included, asks only if credits are spent.
	const agrees = isLost ? agreesToDiscard() : agreesToStop(job);
	// With nothing to ask, the answer is a plain true, and the job is cancelled at once without
	// waiting.
	if (agrees === true || (await agrees)) job.cancel();
}
