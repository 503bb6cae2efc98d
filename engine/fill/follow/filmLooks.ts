import { openMedia } from "../../media/openMedia.ts";
import { pictureBitmap } from "../../media/pictureBitmap.ts";
import {
	type Steadying,
	steadyViews,
	viewAt,
} from "../../steady/steadyViews.ts";

/** A part of a film, as it is shown. */
export interface FilmPart {
	path: string;
	fromSec: number;
	toSec: number;
	steadying?: Steadying;
}

interface FilmLook {
	picture: ImageBitmap;
	timeSec: number;
	isLast: boolean;
}

/** So often a film is looked at, and of a long one so many pictures. */
const stepSec = 0.1;
const mostLooks = 150;
const mostPixels = 960 * 540;

/** Small pictures of a part of a film, in their order. */
export async function* filmLooks(
	film: Blob,
	{ fromSec, toSec, steadying }: FilmPart,
): AsyncGenerator<FilmLook, void> {
	const steady = steadying && steadyViews(steadying);
	const media = await openMedia(film);
	const pictures = media.pictures();
	try {
		const step = Math.max(stepSec, (toSec - fromSec) / mostLooks);
		for (let sec = fromSec; pictures && sec < toSec; sec += step) {
			const shown = await pictures.frameAt(sec);
			const view = steady && viewAt(steady, shown.timeSec);
			const picture = pictureBitmap(shown, mostPixels, view);
			shown.close();
			const { timeSec } = shown;
			yield { picture, timeSec, isLast: sec + step >= toSec };
		}
	} finally {
		pictures?.close();
		media.close();
	}
}
