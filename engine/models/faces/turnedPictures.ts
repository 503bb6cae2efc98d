import type { Picture } from "../../media/media.ts";
import { pictureBitmap } from "../../media/pictureBitmap.ts";
import type { FaceBox } from "../../protocol/faceBlur.ts";
import {
	apart,
	type FacePlace,
	type FaceTrail,
	placeAt,
} from "../filmFaces/faceTrails.ts";

/** A picture of a film that is turned clockwise by so many quarters. */
export function turned(picture: Picture, turns: number): Picture {
	if (!turns) return picture;
	const { image, flipped, timeSec, width, height } = picture;
	// It is mirrored after it was turned.
	const way = flipped ? -turns : turns;
	const rotation = (picture.rotation + 90 * way + 360) % 360;
	return {
		...{ image, flipped, timeSec },
		rotation: rotation as Picture["rotation"],
		...(turns % 2 ? { width: height, height: width } : { width, height }),
		close: () => picture.close(),
	};
}

/** Another picture in place of one, turned clockwise by so many quarters. */
export function turnedBitmap(image: ImageBitmap, turns: number): ImageBitmap {
	if (!turns) return image;
	const { width, height } = image;
	const seen = pictureBitmap({
		image,
		rotation: (90 * turns) as Picture["rotation"],
		flipped: false,
		...(turns % 2 ? { width: height, height: width } : { width, height }),
	});
	image.close();
	return seen;
}

/** Where a face of a turned picture is in the picture as it was taken. */
export function turnedBack(face: FaceBox, turns: number): FaceBox {
	let { cx, cy, w, h } = face;
	for (let turn = 0; turn < turns; turn++) [cx, cy, w, h] = [cy, 1 - cx, h, w];
	return { cx, cy, w, h };
}

/** The same for a face that moves. */
export function trailTurnedBack(trail: FaceTrail, turns: number): FaceTrail {
	const back = ([sec, ...place]: FacePlace): FacePlace => {
		const [cx, cy, w, h] = place;
		const face = turnedBack({ cx, cy, w, h }, turns);
		return [sec, face.cx, face.cy, face.w, face.h];
	};
	return turns ? { ...trail, places: trail.places.map(back) } : trail;
}

/**
 * Puts together the faces of a film that were found while it was turned and as it was shot. On
 * their sides some are found, too, for a while: they would be taken for others.
 */
export function seenEitherWay(
	ways: readonly (readonly FaceTrail[])[],
): FaceTrail[] {
	const [upright = [], ...others] = ways.toSorted(
		(a, b) => secondsOf(b) - secondsOf(a),
	);
	const all = [...upright];
	for (const trails of others) {
		const more = trails.filter((trail) => !isAmong(trail, upright));
		const { length } = all;
		for (const trail of more) {
			const after = trail.after?.flatMap((at) => {
				const place = more.indexOf(trails[at] as FaceTrail);
				return place < 0 ? [] : [length + place];
			});
			all.push({ ...trail, after: after?.length ? after : undefined });
		}
	}
	return all;
}

const secondsOf = (trails: readonly FaceTrail[]) =>
	trails.reduce((sum, { seenSec: [from, to] }) => sum + to - from, 0);

/** Whether a face is mostly where others are that are known. */
function isAmong(
	{ places, seenSec: [from, to] }: FaceTrail,
	known: readonly FaceTrail[],
): boolean {
	const moments = [0.1, 0.3, 0.5, 0.7, 0.9].map(
		(share) => from + (to - from) * share,
	);
	const shared = moments.filter((sec) => {
		const place = placeAt(places, sec);
		return known.some((other) => {
			const there = place && placeAt(other.places, sec);
			return there && apart(place, there) < 1;
		});
	});
	return shared.length > moments.length / 2;
}
