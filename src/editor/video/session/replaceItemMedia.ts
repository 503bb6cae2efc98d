import { appStrings } from "../../../l10n/appStrings.ts";
import {
	clipVersionFolder,
	whileArriving,
} from "../../../project/clips/clipFiles.ts";
import {
	findItem,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import type { OpenProject } from "../film/openProject.ts";
import {
	nameOf,
	type PickedMedia,
	prepareClipMedia,
} from "../media/clipMedia.ts";
import { PickedClipError } from "../media/pickedClipError.ts";
import { withRoomFor } from "../timeline/edits/canvasFormat.ts";
import {
	replaceMedia,
	replacePicture,
} from "../timeline/edits/replaceMedia.ts";
import { cropInPlace } from "./cropInPlace.ts";
import { editAnyway } from "./editAnyway.ts";
import { wordsInPlace } from "./wordsInPlace.ts";

/**
 * Shows other media in a main clip or an overlay; an overlay stays a video or a picture.
 * It is stored as a new version, so that undo steps keep the old one.
 */
export async function replaceItemMedia(
	session: OpenProject,
	clipId: string,
	picked: PickedMedia,
): Promise<void> {
	const found = findItem(session.project.value, clipId);
	if (!found) return;
	const { track, item } = found;
	const isOverlay = track === "videoOverlayClips";
	if (track !== "videoClips" && !isOverlay) return;

	const version = session.takeVersion(clipId);
	const folder = clipVersionFolder(clipId, version, session.projectFolder);
	await whileArriving([folder], async () => {
		const media = await prepareClipMedia(folder, picked, session.engine);
		const { path, info, isImage } = media;
		if (isOverlay && isImage === (item.isVideoOverlay ?? false))
			throw new PickedClipError(
				isImage ? appStrings.videoNeededHere : appStrings.photoNeededHere,
			);
		const name = nameOf(picked);
		const seen = {
			width: info.realWidth,
			height: info.realHeight,
			crop: await cropInPlace(session, item, media),
		};
		const { fps, durationSec } = info;
		const replaced = (project: ProjectState) =>
			isImage
				? replacePicture(project, clipId, {
						...{ version, path, ...seen },
						label: name.replace(/(?<=.)\..*/, ""),
					})
				: replaceMedia(project, clipId, {
						...{ version, path, ...seen },
						...{ label: name, fps, durationSec },
					});
		const replace = (project: ProjectState) => {
			const film = replaced(project);
			const clip = film.videoClips.find((clip) => clip.clipId === clipId);
			// What only fills a place has as many pixels as that needs.
			return clip && !seen.crop ? withRoomFor(film, [clip]) : film;
		};
		const placeWords = await wordsInPlace(
			session,
			clipId,
			replace(session.project.value),
		);
		await editAnyway(
			session,
			isImage
				? undefined
				: `replace video ${isOverlay ? "overlay " : ""}${clipId}`,
			(project) => placeWords(replace(project)),
		);
	});
}
