import { readProjectConfig } from "../../../project/folders/projectFolders.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { facesIn, foundSoon, glancePixels } from "../../faces/facesIn.ts";
import type { OpenProject } from "../film/openProject.ts";
import { ItemFiles } from "../sync/itemFiles.ts";
import { wordsOffFaces } from "../timeline/canvas/wordsOffFaces.ts";

/**
 * A film of a template after other media were put into a clip: moves its words off the faces
 * there, as when the template was filled. Other films stay as they are.
 */
export async function wordsInPlace(
	{ projectFolder, engine }: OpenProject,
	clipId: string,
	after: ProjectState,
): Promise<(film: ProjectState) => ProjectState> {
	if (!(await readProjectConfig(projectFolder))?.templateId)
		return (film) => film;
	const files = new ItemFiles(projectFolder);
	const facesOf = async (clip: TimelineItem) => {
		const path = files.mediaPath(clip);
		if (!path) return [];
		const { trimStartSec } = clip;
		const seen = engine.pictureAt(path, trimStartSec, glancePixels);
		return foundSoon(facesIn(seen));
	};
	const { textClips } = await wordsOffFaces(after, facesOf, clipId);
	const moved = new Map(
		textClips
			.filter((text, at) => text !== after.textClips[at])
			.map(({ clipId, box }) => [clipId, box.posY]),
	);
	return (film) => ({
		...film,
		textClips: film.textClips.map((text) => {
			const posY = moved.get(text.clipId);
			return posY === undefined
				? text
				: { ...text, box: { ...text.box, posY } };
		}),
	});
}
