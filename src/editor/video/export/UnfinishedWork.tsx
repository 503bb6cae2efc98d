import { useEffect } from "react";
import { jobWorks } from "../../../jobs/followJobs.ts";
import type { Job } from "../../../jobs/job.ts";
import { RunningJobs } from "../../../jobs/RunningJobs.tsx";
import { appStrings } from "../../../l10n/appStrings.ts";
import { Button } from "../../../ui/components/Button.tsx";
import frame from "../../../ui/overlay/DialogFrame.module.css";
import { DialogFrame } from "../../../ui/overlay/DialogFrame.tsx";
import { showAppDialog } from "../../../ui/overlay/dialogs.ts";
import { useLayer } from "../../../ui/overlay/useLayer.ts";
import { useValue } from "../../../ui/useNotifier.ts";
import type { EditorSession } from "../session/editorSession.ts";
import { isFaceJob } from "../session/filmFaces.ts";
import styles from "./UnfinishedWork.module.css";

/**
 * Waits until the film shows all that its tools still work on. False when the user goes back
 * to the film, or when a tool could not do its work: they know why, and may want it done first.
 */
export async function workIsDone(session: EditorSession): Promise<boolean> {
	const { jobs } = session;
	const failures = jobs.failures;
	if (!workHere(jobs.running.value).length && !workElsewhere(session).length)
		return true;
	const goesOn = await showAppDialog<boolean>(
		<UnfinishedWork session={session} />,
	);
	return goesOn === true && jobs.failures === failures;
}

/** Faces are still looked for while the film is saved. */
const workHere = (jobs: readonly Job[]) =>
	jobs.filter((job) => !isFaceJob(job));

const workElsewhere = ({ projectFolder }: EditorSession) =>
	jobWorks.value.filter(({ job }) => {
		const owner = job?.owner;
		return (
			owner?.projectFolder === projectFolder &&
			(owner.kind === "clip" || owner.kind === "captions")
		);
	});

function UnfinishedWork({ session }: { session: EditorSession }) {
	const { close } = useLayer<boolean>();
	const here = workHere(useValue(session.jobs.running));
	useValue(jobWorks);
	const elsewhere = workElsewhere(session);
	const isDone = !here.length && !elsewhere.length;
	useEffect(() => {
		if (isDone) close(true);
	}, [isDone, close]);
	return (
		<DialogFrame width={420}>
			<h2 className={frame.title}>{appStrings.videoNotReady}</h2>
			<div className={styles.jobs}>
				<RunningJobs jobs={[...here, ...elsewhere]} showPictures />
			</div>
			<div className={frame.buttons}>
				<Button kind="tonal" tone="neutral" onClick={() => close(false)}>
					{appStrings.back}
				</Button>
				{/* The server may take long; nothing that hides something is done there. */}
				{!here.length && (
					<Button onClick={() => close(true)}>
						{appStrings.exportWithoutIt}
					</Button>
				)}
			</div>
		</DialogFrame>
	);
}
