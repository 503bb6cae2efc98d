import type { Picture } from "../../media/media.ts";
import type { FacePlace, FaceTrail } from "./faceTrails.ts";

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

/** Where a face of a turned film is in the film as it was shot. */
export function trailTurnedBack(trail: FaceTrail, turns: number): FaceTrail {
	const back = (place: FacePlace): FacePlace => {
		let [sec, cx, cy, w, h] = place;
		for (let turn = 0; turn < turns; turn++)
			[cx, cy, w, h] = [cy, 1 - cx, h, w];
		return [sec, cx, cy, w, h];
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
