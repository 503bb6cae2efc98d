import type { FaceBox } from "../../../../../engine/fill/bystanders.ts";
import {
	covers,
	type FacePlace,
	placeAt,
} from "../../../../../engine/models/faces/faceTrails.ts";
import { readUpright } from "../../../../../engine/photo/file/readPhoto.ts";
import {
	steadyViews,
	viewAt,
} from "../../../../../engine/steady/steadyViews.ts";
import { followFaces, modelEngine } from "../../../../native/modelEngine.ts";
import { openLocalFile } from "../../../../platform/files/localFiles.ts";
import { loadSteadying } from "../../../../project/clips/steadyingFile.ts";
import type { Range } from "../../../../ui/components/RangeSlider.tsx";
import type { JobControl } from "../../../jobs/editorJobs.ts";
import type { VersionMedia } from "../../clipJobs/makeVersion.ts";
import { contentOf, followedFaces } from "../../faces/knownFaces.ts";
import { isPicture } from "../../timeline/edits/adoptVersion.ts";

/** The faces in a clip's picture at a time of its file, as the picture is shown. */
export type FacesAt = (timeSec: number) => FaceBox[];

/** The first and the last picture may lie a little outside. */
const besideSec = 0.2;

/** Finds out where faces are in a part of a clip. */
export async function facesInClip(
	{ from, item }: VersionMedia,
	[startSec, endSec]: Range,
	{ signal, onProgress }: JobControl,
): Promise<FacesAt> {
	if (isPicture(item)) {
		const photo = await readUpright(await openLocalFile(from));
		const found = await modelEngine.calls.findFaces(photo);
		return () => found.map(({ box }) => box);
	}
	const span = [Math.max(0, startSec - besideSec), endSec + besideSec] as const;
	const known = followedFaces(contentOf(from));
	const { trails } = covers(known, span)
		? known
		: await followFaces(from, span, span[0], {
				signal,
				onProgress,
				onFollowed: () => {},
			});
	const steadying = await loadSteadying(from);
	const steady = steadying && steadyViews(steadying);
	return (timeSec) =>
		trails.flatMap(({ places, seenSec: [from, to], isHead }) => {
			const isThere = timeSec > from - besideSec && timeSec < to + besideSec;
			const place = isThere && placeAt(places, timeSec);
			if (!place) return [];
			const box = boxOf(place, steady && viewAt(steady, timeSec));
			return isHead ? { ...box, isGuessed: true } : box;
		});
}

/** `view` leads from the places of the shown picture to those of the filmed one. */
function boxOf(
	[, cx, cy, width, height]: FacePlace,
	view: readonly number[] = [],
): FaceBox {
	const [a = 1, b = 0, , c = 0, d = 1, , e = 0, f = 0] = view;
	const seen = new DOMMatrix([a, b, c, d, e, f]).inverse();
	const { x, y } = seen.transformPoint({ x: cx, y: cy });
	const scale = Math.sqrt(Math.abs(seen.a * seen.d - seen.b * seen.c));
	return {
		x: x - (width * scale) / 2,
		y: y - (height * scale) / 2,
		width: width * scale,
		height: height * scale,
	};
}
