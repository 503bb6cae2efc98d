import { useEffect, useState } from "react";
import { processUi } from "../../app/processUi.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import {
	logAnalyticsEvent,
	logScreen,
} from "../../platform/analytics/logAnalyticsEvent.ts";
import { logError } from "../../platform/log/appLog.ts";
import { Button } from "../../ui/components/Button.tsx";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { Spinner } from "../../ui/components/Spinner.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import { EditorFrame } from "../EditorFrame.tsx";
import { EditorHeader } from "../EditorHeader.tsx";
import { RunningJobs } from "../jobs/RunningJobs.tsx";
import { UnopenedProject } from "../UnopenedProject.tsx";
import { useUnsavedWarning } from "../useUnsavedWarning.ts";
import styles from "./PhotoEditorScreen.module.css";
import { PhotoPicture } from "./picture/PhotoPicture.tsx";
import { savePhoto } from "./savePhoto.tsx";
import { PhotoSession } from "./session/photoSession.ts";
import { PhotoToolBar } from "./tools/PhotoToolBar.tsx";
import { PhotoSessionContext, usePhotoSession } from "./usePhotoSession.ts";

/** The photo editor: the photo fills the screen, the tools lie under the thumb. */
export default function PhotoEditorScreen({
	projectFolder,
}: {
	projectFolder: string;
}) {
	const [session, setSession] = useState<PhotoSession>();
	const [failure, setFailure] = useState<unknown>();
	const [attempt, setAttempt] = useState(1);
	// biome-ignore lint/correctness/useExhaustiveDependencies: another attempt opens it again
	useEffect(() => {
		let left = false;
		void logScreen("editor");
		const opened = PhotoSession.open(projectFolder);
		opened.then(
			(session) => !left && setSession(session),
			(error) => {
				logError(`Photo ${projectFolder} does not open`, error);
				if (!left) setFailure(error);
			},
		);
		return () => {
			left = true;
			opened.then(
				(session) => session.close(),
				() => {},
			);
		};
	}, [projectFolder, attempt]);
	const retry = () => {
		setFailure(undefined);
		setAttempt(attempt + 1);
	};
	return (
		<PhotoSessionContext value={session}>
			<EditorFrame
				header={<EditorHeader>{session && <PhotoActions />}</EditorHeader>}
				picture={
					session ? (
						<>
							<PhotoPicture />
							<RunningJobs jobs={session.jobs} />
						</>
					) : failure ? (
						<UnopenedProject failure={failure} onRetry={retry} />
					) : (
						<div className={styles.opening}>
							<Spinner size={32} />
						</div>
					)
				}
				controls={null}
				timeline={null}
				tools={session && <PhotoToolBar />}
			/>
			{session && <PhotoWatch session={session} />}
		</PhotoSessionContext>
	);
}

/** What an open photo looks after without showing anything. */
function PhotoWatch({ session }: { session: PhotoSession }) {
	useUnsavedWarning(session.history.saveError);
	return null;
}

/** A step back, a step forward, and the way out with the photo. */
function PhotoActions() {
	const session = usePhotoSession();
	const isToolOpen = useValue(session.toolbox.open) !== undefined;
	const toolSteps = useValue(session.toolbox.steps);
	const steps = toolSteps ?? session;
	const canUndo = useValue(steps.canUndo) && (!isToolOpen || toolSteps);
	const canRedo = useValue(steps.canRedo) && (!isToolOpen || toolSteps);
	return (
		<div className={styles.actions}>
			<IconButton
				icon="back"
				label={appStrings.undo}
				disabled={!canUndo}
				onClick={() => {
					logAnalyticsEvent("appbar_prev_tap");
					void processUi(async () => steps.undo(), { delay: 600 });
				}}
			/>
			<IconButton
				icon="forward"
				label={appStrings.redo}
				disabled={!canRedo}
				onClick={() => {
					logAnalyticsEvent("appbar_next_tap");
					void processUi(async () => steps.redo(), { delay: 600 });
				}}
			/>
			<Button
				size="small"
				disabled={isToolOpen}
				onClick={() => savePhoto(session)}
			>
				{appStrings.save}
			</Button>
		</div>
	);
}
