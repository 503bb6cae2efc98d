import type {
	FacePlace,
	FollowedFaces,
	Span,
} from "../../../../engine/models/filmFaces/faceTrails.ts";
import { steadyViews, viewAt } from "../../../../engine/steady/steadyViews.ts";
import { loadSteadying } from "../../../project/clips/steadyingFile.ts";
import {
	type FaceMove,
	type Reframing,
	reframed,
} from "../timeline/canvas/reframed.ts";

/** Where a film that was made steady shows what lies at a place of its file; nothing for others. */
export async function steadyMove(path: string): Promise<FaceMove | undefined> {
	const steadying = await loadSteadying(path);
	if (!steadying) return undefined;
	const steady = steadyViews(steadying);
	return ({ cx, cy, w, h }, timeSec) => {
		const [a = 1, b = 0, , c = 0, d = 1, , e = 0, f = 0] = viewAt(
			steady,
			timeSec,
		);
		// It leads from the shown picture to the filmed one.
		const seen = new DOMMatrix([a, b, c, d, e, f]).inverse();
		const { x, y } = seen.transformPoint({ x: cx, y: cy });
		const scale = Math.sqrt(Math.abs(seen.a * seen.d - seen.b * seen.c));
		return { cx: x, cy: y, w: w * scale, h: h * scale };
	};
}

/** Further than any film goes on after the last picture that was looked at. */
const beyondSec = 1;
const closeSec = 0.25;

/** The faces of a film as another version shows them, which may hold only a part of it. */
export function reframedFaces(
	{ spans, trails }: FollowedFaces,
	reframing: Reframing,
	[fromSec, toSec]: Span = [0, Number.POSITIVE_INFINITY],
): FollowedFaces {
	const later = ([from, to]: Span): Span => [from - fromSec, to - fromSec];
	return {
		// Nothing comes after the part's last picture.
		spans: spans.map(([from, to]) =>
			later([from, to > toSec - closeSec ? to + beyondSec : to]),
		),
		trails: trails.map((trail) => ({
			...trail,
			seenSec: later(trail.seenSec),
			places: trail.places.map(([sec, cx, cy, w, h]): FacePlace => {
				const face = reframed({ cx, cy, w, h }, sec, reframing);
				return [sec - fromSec, face.cx, face.cy, face.w, face.h];
			}),
		})),
	};
}
