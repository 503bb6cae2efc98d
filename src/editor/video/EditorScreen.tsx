import { useEffect, useEffectEvent } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { logScreen } from "../../platform/analytics/logAnalyticsEvent.ts";
import { findGoneFiles } from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { keepOffline } from "../../platform/offline/keepOffline.ts";
import { clipsFolder } from "../../project/clips/clipFiles.ts";
import { say } from "../../ui/overlay/said.ts";
import { handleProcessUiError } from "../../ui/process/processUi.ts";
import { EditorFrame } from "../EditorFrame.tsx";
import { EditorHeader } from "../EditorHeader.tsx";
import { JobsOfEditor } from "../jobs/JobsOfEditor.tsx";
import { UnopenedProject } from "../UnopenedProject.tsx";
import { useOpenProject } from "../useOpenProject.ts";
import { ControlBar } from "./ControlBar.tsx";
import { followClipJobs } from "./clipJobs/byServer/followClipJobs.ts";
import { resumeJobs } from "./clipJobs/resumeJobs.ts";
import { exportFilm } from "./export/exportFilm.tsx";
import { takeWantedFilm } from "./export/wantedFilm.ts";
import { FilmActions } from "./FilmActions.tsx";
import { MissingMediaNotice } from "./missingMedia/MissingMediaNotice.tsx";
import { OpeningPicture } from "./OpeningPicture.tsx";
import { openSession } from "./openSession.ts";
import { EditorPreview } from "./preview/EditorPreview.tsx";
import type { EditorSession } from "./session/editorSession.ts";
import { tellOfBarsOnce } from "./session/tellOfBars.ts";
import { tellOfLostPicks } from "./session/tellOfLostPicks.ts";
import { restoreTake } from "./sound/restoreTake.ts";
import { Timeline } from "./timelineView/Timeline.tsx";
import { startToolNamed } from "./tools/startTool.ts";
import { restoreDraft } from "./tools/text/textDraft.ts";
import { VideoToolBar } from "./tools/VideoToolBar.tsx";
import { useEditorKeys } from "./useEditorKeys.ts";
import { EditorSessionContext } from "./useEditorSession.ts";
import { useStorageWarnings } from "./useStorageWarnings.ts";
import { wordsAndStickers } from "./wordsAndStickers.ts";

interface EditorScreenProps {
	projectFolder: string;
	/** The name of the tool that a new project opens with. */
	appState?: string;
}

/** The video editor: the picture above, the timeline under the thumb, tools below. */
export default function EditorScreen({
	projectFolder,
	appState,
}: EditorScreenProps) {
	const { session, failure, reopen, isShown, onDrawn } = useOpenProject(
		projectFolder,
		openSession,
	);
	return (
		<EditorSessionContext value={session}>
			<EditorFrame
				header={
					<EditorHeader toolbox={session?.toolbox}>
						{session && <FilmActions />}
					</EditorHeader>
				}
				picture={
					failure ? (
						<UnopenedProject failure={failure} onRetry={reopen} />
					) : (
						<>
							{session && <EditorPreview />}
							{session && <MissingMediaNotice onBrought={reopen} />}
							{session && <JobsOfEditor session={session} />}
							{!isShown && <OpeningPicture projectFolder={projectFolder} />}
						</>
					)
				}
				controls={session && <ControlBar />}
				timeline={session && <Timeline />}
				tools={session && <VideoToolBar />}
			/>
			{session && (
				<EditorWatch session={session} firstTool={appState} onDrawn={onDrawn} />
			)}
		</EditorSessionContext>
	);
}

/** What an open editor looks after without showing anything. */
function EditorWatch({
	session,
	firstTool,
	onDrawn,
}: {
	session: EditorSession;
	firstTool: string | undefined;
	onDrawn: () => void;
}) {
	const drawn = useEffectEvent(onDrawn);
	useEffect(() => {
		// A canvas that stands nowhere keeps its old picture: this one has its place by now.
		const { playback } = session;
		const shown = playback.seek(playback.playhead.value).catch(() => {});
		void shown.then(() => requestAnimationFrame(() => drawn()));
	}, [session]);
	useEffect(() => {
		void restoreDraft(session);
		void restoreTake(session);
		// What is missing is asked for then.
		findGoneFiles(clipsFolder(session.projectFolder)).catch((error) =>
			logWarning("Nobody knows whether media are gone", error),
		);
		tellOfLostPicks(session).catch((error) =>
			logWarning("Nobody hears of files that are missing", error),
		);
		const goOn = async () => {
			await resumeJobs(session);
			if (!session.closed.aborted && takeWantedFilm(session.projectFolder))
				await exportFilm(session, { offersTemplate: true });
		};
		goOn().catch(handleProcessUiError);
		return followClipJobs(session);
	}, [session]);
	useEffect(() => {
		// After a reload it has been there before.
		if (firstTool && !session.canUndo.value) startToolNamed(session, firstTool);
	}, [session, firstTool]);
	useEffect(() => tellOfBarsOnce(session), [session]);
	useStorageWarnings(session);
	useEditorKeys(session);
	useEffect(() => {
		say(appStrings.videoEditor);
		void logScreen("editor");
		// The statistics know the editor's own first view by this name.
		void logScreen("home");
		void keepOffline(wordsAndStickers);
	}, []);
	return null;
}
