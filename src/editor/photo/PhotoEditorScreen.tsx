/*
 * Opens the project's photo session and hands it down through a context; header actions, picture,
 * tools and watcher are rendered only once there is one. A failure to open takes the picture's
 * place and offers another try. Until the hook says that the photo is shown, an opening view
 * stands with the picture, and the watcher reports through `onDrawn` shortly after it has mounted.
 * The step buttons work on the open tool's own steps where it has some, else on those of the
 * session.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { localFileExists } from "../../platform/files/localFiles.ts";
import type { Feature } from "../../project/feature.ts";
import { Button } from "../../ui/components/Button.tsx";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { say } from "../../ui/overlay/said.ts";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { EditorFrame } from "../EditorFrame.tsx";
import { EditorHeader } from "../EditorHeader.tsx";
import { editUi } from "../editUi.ts";
import { JobsOfEditor } from "../jobs/JobsOfEditor.tsx";
import { OpeningView } from "../OpeningView.tsx";
import { UnopenedProject } from "../UnopenedProject.tsx";
import { useOpenProject } from "../useOpenProject.ts";
import { useUnsavedWarning } from "../useUnsavedWarning.ts";
import styles from "./PhotoEditorScreen.module.css";
import { PhotoPicture } from "./picture/PhotoPicture.tsx";
import { savePhoto } from "./savePhoto.tsx";
import { followPhotoJobs } from "./serverJobs/followPhotoJobs.ts";
import { PhotoSession } from "./session/photoSession.ts";
import { PhotoToolBar } from "./tools/PhotoToolBar.tsx";
import { openTool } from "./tools/photoTools.ts";
import { PhotoSessionContext, usePhotoSession } from "./usePhotoSession.ts";

/**
 * Stands outside the component so that the hook gets the same function at every render.
 */
const openPhoto = (projectFolder: string) => PhotoSession.open(projectFolder);

/** The photo editor: the photo fills the screen, the tools lie under the thumb. */
export default function PhotoEditorScreen({
	projectFolder,
	appState,
}: {
	projectFolder: string;
	/** The tool to begin with. */
	appState?: Feature;
}) {
	const { session, failure, reopen, isShown, onDrawn } = useOpenProject(
		projectFolder,
		openPhoto,
	);
	useLogScreen("editor");
	useEffect(() => say(appStrings.photoEditor), []);
	// The folder has to end with a slash, as the file's name is put straight behind it.
	const cover = `${projectFolder}cover.jpg`;
	return (
		<PhotoSessionContext value={session}>
			<EditorFrame
				header={
					<EditorHeader toolbox={session?.toolbox}>
						{session && <PhotoActions />}
					</EditorHeader>
				}
				picture={
					failure ? (
						<UnopenedProject failure={failure} onRetry={reopen} />
					) : (
						<>
							{session && <PhotoPicture />}
							{session && <JobsOfEditor session={session} />}
							{!isShown && (
								<OpeningView
									projectFolder={projectFolder}
									picture={localFileExists(cover) ? cover : undefined}
								/>
							)}
						</>
					)
				}
				controls={null}
				timeline={null}
				tools={session && <PhotoToolBar />}
			/>
			{session && (
				<PhotoWatch session={session} firstTool={appState} onDrawn={onDrawn} />
			)}
		</PhotoSessionContext>
	);
}

/** What an open photo looks after without showing anything. */
function PhotoWatch({
	session,
	firstTool,
	onDrawn,
}: {
	session: PhotoSession;
	firstTool: Feature | undefined;
	onDrawn: () => void;
}) {
	// Lets the effect below do without dependencies, so that it doesn't start again with each new
	// `onDrawn`, and still call the latest one.
	const drawn = useEffectEvent(onDrawn);
	useEffect(() => {
		// The canvas has its picture, and its place by the next frame.
		const next = requestAnimationFrame(() => requestAnimationFrame(drawn));
		return () => cancelAnimationFrame(next);
	}, []);
	// What this returns goes to React as the cleanup, which runs when the session changes or the
	// screen goes.
	useEffect(() => followPhotoJobs(session), [session]);
	// `canUndo` is read here without being followed: undoing everything later doesn't open the
	// first tool again.
	useEffect(() => {
		// After a reload it has been there before.
		if (firstTool && !session.canUndo.value) openTool(session, firstTool);
	}, [session, firstTool]);
	useUnsavedWarning(session.saveError);
	return null;
}

/** A step back, a step forward, and the way out with the photo. */
function PhotoActions() {
	const session = usePhotoSession();
	const isToolOpen = useValue(session.toolbox.open) !== undefined;
	const toolSteps = useValue(session.toolbox.steps);
	// Both buttons and both of their states use this one source, so a tap undoes in the same
	// history that enabled the button.
	const steps = toolSteps ?? session;
	// An open tool without steps of its own blocks the button, or a tap would change the photo's
	// history beneath it: with `canUndo` true, a tool open and `toolSteps` undefined, this gives
	// undefined, and the button is disabled. `useValue` comes first, as a hook must run at every
	// render.
	const canUndo = useValue(steps.canUndo) && (!isToolOpen || toolSteps);
	const canRedo = useValue(steps.canRedo) && (!isToolOpen || toolSteps);
	// Quick taps would each save the photo once more.
	const [isSaving, setSaving] = useState(false);
	const save = async () => {
		setSaving(true);
		await savePhoto(session);
		setSaving(false);
	};
	return (
		<div className={styles.actions}>
			<div className={styles.steps}>
				<IconButton
					icon="back"
					label={appStrings.undo}
					disabled={!canUndo}
					onClick={() => {
						logAnalyticsEvent("appbar_prev_tap");
						// Being async, the function turns even an error thrown at once by `undo`
						// into a rejected promise.
						void editUi(async () => steps.undo());
					}}
				/>
				<IconButton
					icon="forward"
					label={appStrings.redo}
					disabled={!canRedo}
					onClick={() => {
						logAnalyticsEvent("appbar_next_tap");
						void editUi(async () => steps.redo());
					}}
				/>
			</div>
			<Button size="small" disabled={isToolOpen || isSaving} onClick={save}>
				{appStrings.save}
			</Button>
		</div>
	);
}
