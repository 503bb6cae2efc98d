/*
 * Works out where faces are in a part of a clip and returns a function that answers for a single
 * time. A photo is searched once and gives the same boxes at any time. For a film, trails that are
 * already known are used if they cover the part, otherwise the faces are followed now; the
 * returned function then reads places from these trails without searching again.
 */
import type { FaceBox } from "../../../../../engine/fill/people/bystanders.ts";
import {
	covers,
	placeAt,
} from "../../../../../engine/models/filmFaces/faceTrails.ts";
import { readUpright } from "../../../../../engine/photo/file/readPhoto.ts";
import { followFaces, modelEngine } from "../../../../native/modelEngine.ts";
import { openLocalFile } from "../../../../platform/files/localFiles.ts";
import { isPicture } from "../../../../project/timelineItem.ts";
import type { Range } from "../../../../ui/components/RangeSlider.tsx";
import type { JobControl } from "../../../jobs/editorJobs.ts";
import type { VersionMedia } from "../../clipJobs/byPhone/makeVersion.ts";
import { facesKey, followedFaces } from "../../faces/knownFaces.ts";
import { steadyMove } from "../../faces/movedFaces.ts";
import { reframed } from "../../timeline/canvas/reframed.ts";
import { turnsForFaces } from "../../timeline/goesAlong/hiddenFaces.ts";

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
	// Widened at both ends but not below zero: a part from 0.1 to 3 becomes 0 to 3.2.
	const span = [Math.max(0, startSec - besideSec), endSec + besideSec] as const;
	const known = followedFaces(facesKey(item, from));
	const { trails } = covers(known, span)
		? known
		: await followFaces(from, span, span[0], {
				turns: turnsForFaces(item),
				signal,
				onProgress,
				onFollowed: () => {},
			});
	// Loaded before the function is returned, so that asking for faces at a time needs no waiting.
	const move = await steadyMove(from);
	return (timeSec) =>
		trails.flatMap(({ places, seenSec: [from, to], isHead }) => {
			// A trail seen from 1 to 2 counts between 0.8 and 2.2, both excluded.
			const isThere = timeSec > from - besideSec && timeSec < to + besideSec;
			const place = isThere && placeAt(places, timeSec);
			if (!place) return [];
			const [, cx, cy, w, h] = place;
			const seen = reframed({ cx, cy, w, h }, timeSec, { move });
			// From centre to upper left corner: a centre at 0.5 with a width of 0.2 gives an x of
			// 0.4.
			const box = {
				x: seen.cx - seen.w / 2,
				y: seen.cy - seen.h / 2,
				width: seen.w,
				height: seen.h,
			};
			return isHead ? { ...box, isGuessed: true } : box;
		});
}
