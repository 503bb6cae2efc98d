import {
	listLocalFiles,
	openLocalFile,
} from "../../../platform/files/localFiles.ts";
import { logWarning } from "../../../platform/log/appLog.ts";
import {
	clipMediaPath,
	clipVersionFolder,
	videoFileOf,
} from "../../../project/clips/clipFiles.ts";
import {
	ensureVideoInfo,
	infoJsonPathIn,
	videoInfoForImage,
} from "../../../project/clips/videoInfo.ts";
import {
	emptyProject,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import { type MediaProbe, measureVideo } from "./clipMedia.ts";
import { newMainClip } from "./mainClip.ts";

/** A project without a history: the first clip's newest media, on a canvas of its shape. */
export async function firstProjectState(
	projectFolder: string,
	engine: MediaProbe,
): Promise<ProjectState> {
	const version = newestVersion(projectFolder);
	const folder = clipVersionFolder("clip_0", version, projectFolder);
	const path = clipMediaPath("clip_0", version, projectFolder);
	if (!path) throw new Error(`Video does not exist for version ${version}`);
	const isImage = path !== videoFileOf(folder);
	const info = await ensureVideoInfo(infoJsonPathIn(folder), () =>
		isImage ? measurePicture(path) : measureVideo(path, engine),
	);
	const clip = newMainClip("clip_0", "Video", { path, isImage, info });
	return {
		...emptyProject,
		videoClips: [
			{ ...clip, activeVersion: version, thumbnailVersion: version },
		],
		canvasWidth: info.processWidth,
		canvasHeight: info.processHeight,
	};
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

async function measurePicture(path: string) {
	const picture = await createImageBitmap(await openLocalFile(path));
	const { width, height } = picture;
	picture.close();
	return videoInfoForImage(width, height);
}
