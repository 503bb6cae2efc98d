import { isNamedPhoto } from "../../editor/video/media/isNamedPhoto.ts";
import { pickMedia } from "../../media/gallery/pickMedia.ts";
import { canEditFilms } from "../../native/filmSupport.ts";
import type { Feature } from "../../project/feature.ts";
import { processUi } from "../../ui/process/processUi.ts";
import { prepareRoute } from "../../ui/routes/routes.tsx";
import { editPickedMedia } from "./editPickedMedia.ts";
import { openPhotoEditorWith } from "./editPickedPhoto.ts";

/** The photo editor has them, too: a single photo opens there. */
const forPhotosToo: readonly Feature[] = [
	"colorize",
	"cut",
	"enhance",
	"eraser",
	"faceBlur",
	"textEraser",
];

/** Nothing speaks or moves in a photo. */
const forFilmsOnly: readonly Feature[] = ["captions", "fpsIncrease"];

/**
 * From a tap on what shows a tool to that tool: the user chooses what to use it on, which opens
 * in the editor that fits. `openPhoto` does something else with a single photo.
 */
export async function tryTool(
	firstTool: Feature | undefined,
	openPhoto = (photo: File): Promise<unknown> =>
		processUi(() => openPhotoEditorWith(photo, firstTool)),
): Promise<void> {
	if (!firstTool || !forPhotosToo.includes(firstTool))
		return editPickedMedia({
			firstTool,
			accept:
				firstTool && forFilmsOnly.includes(firstTool) ? "video/*" : undefined,
		});
	prepareRoute("page_editor_init", { isVideo: false });
	if (!canEditFilms()) {
		const [photo] = await pickMedia("image/*");
		if (photo) await openPhoto(photo);
		return;
	}
	return editPickedMedia({
		firstTool,
		openElsewhere: ([first, ...others]) => {
			if (!first || others.length || !isNamedPhoto(first)) return false;
			void openPhoto(first);
			return true;
		},
	});
}
