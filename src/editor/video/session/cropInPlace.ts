import type { CropFields } from "../../../../engine/protocol/stack.ts";
import { readProjectConfig } from "../../../project/folders/projectFolders.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { centerCropForAspect } from "../../crop/centerCropForAspect.ts";
import { cropForFaces } from "../../crop/cropForFaces.ts";
import { facesIn, glancePixels } from "../../faces/facesIn.ts";
import type { OpenProject } from "../film/openProject.ts";
import type { ClipMedia } from "../media/clipMedia.ts";

/**
 * The part of other media that fills an item's place as the old ones did, with the faces in
 * it; nothing where media are seen whole.
 */
export async function cropInPlace(
	{ projectFolder, engine }: OpenProject,
	{ canvasTransform, sourceWidth, sourceHeight }: TimelineItem,
	{ path, info }: ClipMedia,
): Promise<CropFields | undefined> {
	const { cropLeft, cropTop, cropRight, cropBottom } = canvasTransform;
	const [width, height] = [cropRight - cropLeft, cropBottom - cropTop];
	const isWhole = width === 1 && height === 1;
	// The places of a template are filled, also by what happened to have their shape.
	if (isWhole && !(await readProjectConfig(projectFolder))?.templateId)
		return undefined;
	const aspect = (width * sourceWidth) / (height * sourceHeight);
	const size = { width: info.realWidth, height: info.realHeight };
	const middle = centerCropForAspect(size.width, size.height, aspect);
	if (middle.cropLeft === 0 && middle.cropTop === 0) return middle;
	const seen = engine.pictureAt(path, 0, glancePixels);
	const part = cropForFaces(size, aspect, await facesIn(seen));
	if (!part) return middle;
	const [left, top, right, bottom] = part;
	return {
		cropLeft: left,
		cropTop: top,
		cropRight: right,
		cropBottom: bottom,
	};
}
