import { sizeAfter } from "../../../../engine/photo/photoEdit.ts";
import type { Size } from "../../../../engine/render/placement.ts";
import type { PlaceResult } from "../../../jobs/openProjects.ts";
import { leaveProject } from "../../../project/projectLock.ts";
import { latestPicture, readSteps } from "../session/editSteps.ts";
import { PhotoHistory } from "../session/photoHistory.ts";
import { placePhotoResult } from "./placePhotoResult.ts";
import { sizeOfPicture } from "./resultEdit.ts";

/** Puts a result in place in a photo that no editor has open. */
export const placeInClosedPhoto: PlaceResult = async (job) => {
	const projectFolder = job.owner?.projectFolder ?? "";
	const size = await sizeOfPhoto(projectFolder);
	const history = await PhotoHistory.read(projectFolder);
	// Whoever opens the photo has its picture made there.
	leaveProject(projectFolder, () => history.leavePictures());
	try {
		return await placePhotoResult(
			{
				projectFolder,
				history,
				size: () => size,
				addStep: (...step) => void history.add(...step),
			},
			job,
		);
	} finally {
		await history.close();
	}
};

/** Of a photo as it was left. */
async function sizeOfPhoto(projectFolder: string): Promise<Size> {
	const { current, unstored } = await readSteps(projectFolder);
	const { from, edits } = latestPicture(projectFolder, current, unstored);
	return edits.reduce(sizeAfter, await sizeOfPicture(from));
}
