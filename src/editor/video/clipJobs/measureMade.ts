import { mediaKindOfPath } from "../../../media/view/mediaKind.ts";
import {
	infoJsonPathIn,
	saveVideoInfo,
	type VideoInfo,
} from "../../../project/clips/videoInfo.ts";
import {
	type MediaProbe,
	measurePicture,
	measureVideo,
} from "../media/clipMedia.ts";

/** Looks into a film or a photo that was made for a clip, and keeps in its folder what is known of it. */
export async function measureMade(
	folder: string,
	path: string,
	engine: MediaProbe,
): Promise<VideoInfo> {
	const info =
		mediaKindOfPath(path) === "video"
			? await measureVideo(path, engine)
			: await measurePicture(path);
	await saveVideoInfo(info, infoJsonPathIn(folder));
	return info;
}
