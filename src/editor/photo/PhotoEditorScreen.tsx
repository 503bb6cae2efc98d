import { useEffect, useEffectEvent, useState } from "react";
import { processUi } from "../../app/processUi.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import {
	logAnalyticsEvent,
	logScreen,
} from "../../platform/analytics/logAnalyticsEvent.ts";
import { localFolderExists } from "../../platform/files/localFolders.ts";
import { logError } from "../../platform/log/appLog.ts";
import { Button } from "../../ui/components/Button.tsx";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { EditorFrame } from "../EditorFrame.tsx";
import { EditorHeader } from "../EditorHeader.tsx";
import { RunningJobs } from "../jobs/RunningJobs.tsx";
import { UnopenedProject } from "../UnopenedProject.tsx";
import { useUnsavedWarning } from "../useUnsavedWarning.ts";
import styles from "./PhotoEditorScreen.module.css";
import { OpeningPhoto } from "./picture/OpeningPhoto.tsx";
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
	const layer = useLayer();
	const [session, setSession] = useState<PhotoSession>();
	const [isShown, setShown] = useState(false);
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
				if (left) return;
				// It could not be stored, and whoever picked it tells the user.
				if (!localFolderExists(projectFolder)) layer.close();
				else setFailure(error);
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
					failure ? (
						<UnopenedProject failure={failure} onRetry={retry} />
					) : (
						<>
							{session && <PhotoPicture />}
							{session && <RunningJobs jobs={session.jobs} />}
							{!isShown && <OpeningPhoto projectFolder={projectFolder} />}
						</>
					)
				}
				controls={null}
				timeline={null}
				tools={session && <PhotoToolBar />}
			/>
			{session && (
				<PhotoWatch session={session} onShown={() => setShown(true)} />
			)}
		</PhotoSessionContext>
	);
}

/** What an open photo looks after without showing anything. */
function PhotoWatch({
	session,
	onShown,
}: {
	session: PhotoSession;
	onShown: () => void;
}) {
	const shown = useEffectEvent(onShown);
	useEffect(() => {
		// The canvas has its picture, and its place by the next frame.
		const next = requestAnimationFrame(() => requestAnimationFrame(shown));
		return () => cancelAnimationFrame(next);
	}, []);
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
