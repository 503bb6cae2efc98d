import type { CropFields } from "../../../../engine/protocol/stack.ts";
import { wholePicture } from "../../../../engine/render/placement.ts";
import { centerCropForAspect } from "../../../editor/crop/centerCropForAspect.ts";
import { cropForFaces } from "../../../editor/crop/cropForFaces.ts";
import { facesIn, glancePixels } from "../../../editor/faces/facesIn.ts";
import type { EditorSession } from "../../../editor/video/session/editorSession.ts";
import { ItemFiles } from "../../../editor/video/sync/itemFiles.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { frameOf } from "../movedCrop.ts";

/**
 * What a place shows of its video by itself: the part with whoever is seen at a moment of it.
 * Nothing where the whole picture fits.
 */
export async function partWithPeople(
	{
		engine,
		project,
		projectFolder,
	}: Pick<EditorSession, "engine" | "project" | "projectFolder">,
	item: TimelineItem,
	atSec: number,
): Promise<CropFields | undefined> {
	const size = { width: item.sourceWidth, height: item.sourceHeight };
	const { aspect } = frameOf(item, project.value);
	const middle = centerCropForAspect(size.width, size.height, aspect);
	if (middle === wholePicture) return undefined;
	const path = new ItemFiles(projectFolder).mediaPath(item);
	const seen = engine.pictureAt(path, atSec, glancePixels);
	const part = cropForFaces(size, aspect, await facesIn(seen));
	if (!part) return middle;
	const [cropLeft, cropTop, cropRight, cropBottom] = part;
	return { cropLeft, cropTop, cropRight, cropBottom };
}

/** Faces are not found at the same pixel each time. */
const sameShare = 0.02;

export const isSamePart = (one: CropFields, other: CropFields): boolean =>
	Math.abs(one.cropLeft - other.cropLeft) < sameShare &&
	Math.abs(one.cropTop - other.cropTop) < sameShare &&
	Math.abs(one.cropRight - other.cropRight) < sameShare &&
	Math.abs(one.cropBottom - other.cropBottom) < sameShare;
