/*
 * Opens the project of a filled template and lays out its film, places and tools around the one
 * session they share through context. Until the project is open, only the frame, the header and an
 * opening picture are there; a failure takes the place of the picture and can be retried. If the
 * template itself is lost, the screen hands the folder over to the full editor and closes. Once
 * open, ApplyWatch starts playback and the background work, and stops its listeners when it goes.
 */
import { useEffect, useEffectEvent } from "react";
import { EditorFrame } from "../../editor/EditorFrame.tsx";
import { JobsOfEditor } from "../../editor/jobs/JobsOfEditor.tsx";
import { UnopenedProject } from "../../editor/UnopenedProject.tsx";
import { useOpenProject } from "../../editor/useOpenProject.ts";
import { followClipJobs } from "../../editor/video/clipJobs/byServer/followClipJobs.ts";
import { resumeJobs } from "../../editor/video/clipJobs/resumeJobs.ts";
import { exportFilm } from "../../editor/video/export/exportFilm.tsx";
import { takeWantedFilm } from "../../editor/video/export/wantedFilm.ts";
import { MissingMediaNotice } from "../../editor/video/missingMedia/MissingMediaNotice.tsx";
import { OpeningPicture } from "../../editor/video/OpeningPicture.tsx";
import { EditorSessionContext } from "../../editor/video/useEditorSession.ts";
import { useStorageWarnings } from "../../editor/video/useStorageWarnings.ts";
import { storedJobs } from "../../jobs/storedJobs.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { navigateToRoute } from "../../ui/routes/routes.tsx";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { ApplyBar } from "./ApplyBar.tsx";
import { ApplyHeader } from "./ApplyHeader.tsx";
import { ApplyPlaces } from "./ApplyPlaces.tsx";
import { applyFolder } from "./applyRecord.ts";
import { drawStyles } from "./drawStyles.ts";
import { openApply } from "./openApply.ts";
import { PlaybackControlBar } from "./PlaybackControlBar.tsx";
import { PlayedFilm } from "./PlayedFilm.tsx";
import { LostTemplateError, type TemplateApply } from "./templateApply.ts";
import { ApplyContext } from "./useApply.ts";

/** A filled template: the film, its places below it, and what can be done with the chosen one. */
export default function ApplyScreen({ applyId }: { applyId: string }) {
	const projectFolder = applyFolder(applyId);
	const {
		session: apply,
		failure,
		reopen,
		isShown,
		onDrawn,
	} = useOpenProject(projectFolder, openApply);
	const layer = useLayer();
	// For this failure the project is still opened, but as a plain film in the editor.
	const isFilmOnly = failure instanceof LostTemplateError;
	useEffect(() => {
		if (!isFilmOnly) return;
		void navigateToRoute("page_editor_init", { projectFolder });
		layer.close();
	}, [isFilmOnly, projectFolder, layer]);
	return (
		<EditorSessionContext value={apply?.session}>
			<EditorFrame
				header={<ApplyHeader apply={apply} />}
				picture={
					failure ? (
						<UnopenedProject failure={failure} onRetry={reopen} />
					) : (
						<>
							{apply && <PlayedFilm />}
							{apply && <MissingMediaNotice onBrought={reopen} />}
							{apply && <JobsOfEditor session={apply.session} />}
							{!isShown && <OpeningPicture projectFolder={projectFolder} />}
						</>
					)
				}
				controls={apply && <PlaybackControlBar />}
				timeline={apply && <ApplyPlaces apply={apply} />}
				tools={
					apply && (
						<ApplyContext value={apply}>
							<ApplyBar apply={apply} />
						</ApplyContext>
					)
				}
			/>
			{apply && <ApplyWatch apply={apply} onDrawn={onDrawn} />}
		</EditorSessionContext>
	);
}

/** What an open template looks after without showing anything. */
function ApplyWatch({
	apply,
	onDrawn,
}: {
	apply: TemplateApply;
	onDrawn: () => void;
}) {
	const { session } = apply;
	// Lets the effect below call the newest onDrawn without depending on it. As a dependency, a
	// new function from the parent would run the whole start again.
	const drawn = useEffectEvent(onDrawn);
	useEffect(() => {
		const begin = async () => {
			const { playback } = session;
			// A failed seek is ignored, so that the screen is still reported as drawn and the
			// remaining steps go on.
			await playback.seek(0).catch(() => {});
			requestAnimationFrame(() => drawn());
			// After a reload nobody has tapped yet, and there would be no sound. Who has chosen a
			// place meanwhile wants to change it.
			const isAwaited =
				navigator.userActivation?.hasBeenActive && !session.selectedId.value;
			// The session may have been closed during any of these waits, so it is checked again
			// before the next step touches it.
			if (session.closed.aborted) return;
			// A film that is wanted keeps playback from starting here and is exported as the last
			// step, after jobs were resumed and styles drawn.
			const isFilmWanted = takeWantedFilm(session.projectFolder);
			if (isAwaited && !isFilmWanted) await playback.play({ loops: true });
			if (session.closed.aborted) return;
			await apply.noteSeen();
			if (session.closed.aborted) return;
			// Added late, after the first noteSeen is through. The cleanup below goes over the
			// same array, so it stops this listener too.
			stops.push(storedJobs.listen(() => void apply.noteSeen()));
			await resumeJobs(session);
			await drawStyles(apply);
			if (isFilmWanted) await exportFilm(session, { asSuggested: true });
		};
		// Has to stand before begin is called, since begin adds to it. Jobs are followed from the
		// start, not only after the seek.
		const stops = [followClipJobs(session)];
		begin().catch((error) => logWarning("The film's start failed", error));
		return () => {
			for (const stop of stops) stop();
		};
	}, [apply, session]);
	useStorageWarnings(session);
	useLogScreen("tpl_apply");
	return null;
}
