import { scaledPicture } from "../../../media/scaledPicture.ts";
import type { CompositorController } from "../../../native/compositorController.ts";
import {
	localBase,
	openLocalFile,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import { clipVideoPath } from "../../../project/clips/clipFiles.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";

export type PictureSource = Pick<CompositorController, "compositorPictureAt">;

const widest = 640;

export function projectThumbnailPath(projectFolder: string): string {
	return `${projectFolder}proc/0.png`;
}

/** Stores the first picture of a clip as the one that stands for the project. */
export async function storeProjectThumbnail(
	projectFolder: string,
	clip: TimelineItem,
	engine: PictureSource,
): Promise<void> {
	const picture = clip.imageSourcePath
		? await createImageBitmap(await openLocalFile(clip.imageSourcePath))
		: await engine.compositorPictureAt(
				localBase +
					clipVideoPath(clip.clipId, clip.thumbnailVersion, projectFolder),
				0,
			);
	await writeLocalFile(
		projectThumbnailPath(projectFolder),
		await scaledPicture(picture, widest, "image/png"),
	);
}
