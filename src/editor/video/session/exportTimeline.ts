import { ExportError } from "../../../../engine/export/exportError.ts";
import { localBase } from "../../../platform/files/localFiles.ts";
import { changeProjectConfig } from "../../../project/folders/projectFolders.ts";
import type { OpenProject } from "../film/openProject.ts";
import {
	audioBitrate,
	type ExportSettings,
	exportBitrates,
	exportFps,
	exportSize,
} from "./exportSettings.ts";

/**
 * Saves the project as one film and gives its path; none for an empty timeline. Fails
 * with the engine's reason unless the whole film is there. Edits made meanwhile reach
 * the engine afterwards.
 */
export async function exportTimeline(
	session: OpenProject,
	settings: ExportSettings,
	signal?: AbortSignal,
): Promise<string | undefined> {
	const { engine, playback, sync, projectFolder } = session;
	if (!session.project.value.videoClips.length) return undefined;
	await playback.pause();
	// What is selected may show more than the film does.
	session.selectTimelineItem(undefined);
	const unreadable = await sync.findUnreadable();
	if (unreadable.length)
		throw new ExportError(
			"unreadableLook",
			`These can't be read: ${unreadable.join(", ")}`,
		);
	await Promise.all([sync.scheduleTimelineSync(), session.save()]);
	// From here on, closing the project ends the export in the engine.
	session.closed.throwIfAborted();
	signal?.throwIfAborted();
	const { canvasWidth = 0, canvasHeight = 0, isMuted } = session.project.value;
	// What is made beside the export is not in it.
	const filmVersion = session.steps.version;
	const release = sync.hold();
	const cancel = () => engine.cancelCompositorExport();
	signal?.addEventListener("abort", cancel);
	try {
		const path = `${projectFolder}proc/export_final.mp4`;
		const mbps = exportBitrates[settings.bitrate];
		await engine.startCompositorExport({
			outputPath: localBase + path,
			...exportSize(settings.resolution, {
				width: canvasWidth,
				height: canvasHeight,
			}),
			fps: exportFps[settings.fps],
			bitrate: mbps * 1_000_000,
			audioBitrate: audioBitrate(mbps),
			muted: isMuted,
		});
		await changeProjectConfig(projectFolder, { filmVersion });
		return path;
	} finally {
		signal?.removeEventListener("abort", cancel);
		await release();
	}
}
