import { listLocalFiles } from "../../../platform/files/localFiles.ts";
import { logWarning } from "../../../platform/log/appLog.ts";
import {
	clipMediaPath,
	clipsFolder,
	clipVersionFolder,
	videoFileOf,
} from "../../../project/clips/clipFiles.ts";
import {
	ensureVideoInfo,
	infoJsonPathIn,
} from "../../../project/clips/videoInfo.ts";
import {
	emptyProject,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import {
	type ClipMedia,
	type MediaProbe,
	measurePicture,
	measureVideo,
} from "../media/clipMedia.ts";
import {
	firstClipLabel,
	mainClipLabel,
	newMainClip,
} from "../media/mainClip.ts";
import { withRoomFor } from "../timeline/edits/canvasFormat.ts";
import { withMainTrack } from "../timeline/tracks/mainTrack.ts";

/**
 * A project without a history: the first clip's newest media, on a canvas of its shape. When
 * its making was cut short, the clips that were ready by then follow.
 */
export async function firstProjectState(
	projectFolder: string,
	engine: MediaProbe,
): Promise<ProjectState> {
	const version = newestVersion(projectFolder);
	const first = await storedMedia(projectFolder, "clip_0", version, engine);
	const clip = newMainClip("clip_0", firstClipLabel, first);
	const { processWidth, processHeight } = first.info;
	const project: ProjectState = {
		...emptyProject,
		videoClips: [
			{ ...clip, activeVersion: version, thumbnailVersion: version },
		],
		canvasWidth: processWidth,
		canvasHeight: processHeight,
	};
	const further = await Promise.all(
		furtherClips(projectFolder).map(async (clipId) => {
			const media = await storedMedia(projectFolder, clipId, 0, engine);
			return newMainClip(clipId, mainClipLabel(clipId), media);
		}),
	);
	return withMainTrack(withRoomFor(project, further), [
		...project.videoClips,
		...further,
	]);
}

async function storedMedia(
	projectFolder: string,
	clipId: string,
	version: number,
	engine: MediaProbe,
): Promise<ClipMedia> {
	const folder = clipVersionFolder(clipId, version, projectFolder);
	const path = clipMediaPath(clipId, version, projectFolder);
	if (!path) throw new Error(`Video does not exist for version ${version}`);
	const isImage = path !== videoFileOf(folder);
	const info = await ensureVideoInfo(infoJsonPathIn(folder), () =>
		isImage ? measurePicture(path) : measureVideo(path, engine),
	);
	return { path, isImage, info };
}

/** The clips that were picked with the first one, as far as they were looked into. */
function furtherClips(projectFolder: string): string[] {
	// A history that can't be read had cuts and copies, each with media of its own.
	const hadHistory = listLocalFiles(`${projectFolder}proc/`).some((path) =>
		path.includes("/project_state."),
	);
	if (hadHistory) return [];
	const clips = clipsFolder(projectFolder);
	const numbers = listLocalFiles(clips).flatMap((path) => {
		const measured = /^clip_(\d+)\/0\/info\.json$/.exec(
			path.slice(clips.length),
		);
		return measured ? Number(measured[1]) : [];
	});
	return numbers
		.filter((number) => number > 0)
		.sort((a, b) => a - b)
		.map((number) => `clip_${number}`);
}

/** The oldest projects tell neither their canvas nor the size of their clips. */
export async function withCanvasSize(
	project: ProjectState,
	projectFolder: string,
	engine: MediaProbe,
): Promise<ProjectState> {
	if (project.canvasWidth && project.canvasHeight) return project;
	try {
		const first = await firstProjectState(projectFolder, engine);
		const { canvasWidth, canvasHeight } = first;
		return { ...project, canvasWidth, canvasHeight };
	} catch (error) {
		logWarning("The first clip can't be measured", error);
		return project;
	}
}

/** The last of the versions 1, 2, ... that follow each other without a gap. */
function newestVersion(projectFolder: string): number {
	let version = 0;
	const exists = (next: number) =>
		listLocalFiles(clipVersionFolder("clip_0", next, projectFolder)).length > 0;
	while (version < 50 && exists(version + 1)) version++;
	return version;
}
