import type { Picture } from "../../media/media.ts";
import { pictureBitmap } from "../../media/pictureBitmap.ts";
import type { FaceBox } from "../../project/engineProject.ts";
import type { FacePlace, FaceTrail } from "../filmFaces/faceTrails.ts";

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

/** Puts together the faces of the same film that were found while it was turned and as it was shot. */
export function seenEitherWay(
	ways: readonly (readonly FaceTrail[])[],
): FaceTrail[] {
	const all: FaceTrail[] = [];
	for (const trails of ways) {
		const { length } = all;
		for (const trail of trails)
			all.push(
				trail.after && length
					? { ...trail, after: trail.after.map((at) => at + length) }
					: trail,
			);
	}
	return all;
}
