/*
 * Checks who gets blurred once a user has pointed at faces, on small made-up films whose faces
 * stand still. The tables feed trails and choices to the rules that guess who may be the same
 * person. Later tests follow the result to what the compositor receives, with its cover over short
 * gaps and over stretches that were not searched. Trails name earlier ones by index, so their
 * order in a list matters. The last two tests pin down joining and looking up trails, on which the
 * choice rests.
 */
import { expect, test } from "vitest";
import {
	type FaceTrail,
	joinFollowed,
	placeAt,
} from "../../../../engine/models/filmFaces/faceTrails.ts";
import type { FaceBlurConfig } from "../../../project/clips/faceBlurConfig.ts";
import {
	blurredFaces,
	faceBlurOf,
	facesInSight,
	firstGuessedSec,
	pointAtFace,
} from "./faceChoice.ts";

/** A face that stands at `x` between two seconds of the film. */
const face = (
	x: number,
	from: number,
	to: number,
	after?: number[],
): FaceTrail => ({
	places: [
		[from, x, 0.5, 0.1, 0.2],
		[to, x, 0.5, 0.1, 0.2],
	],
	seenSec: [from, to],
	...(after && { after }),
});

/**
 * Height and size match those of `face`, so only `cx` and the moment decide which trail is meant.
 */
const at = (cx: number, time: number) => ({
	cx,
	cy: 0.5,
	w: 0.1,
	h: 0.2,
	time,
});

const chosen = (
	targetFaces: FaceBlurConfig["targetFaces"],
	shownFaces: FaceBlurConfig["targetFaces"] = [],
): FaceBlurConfig => ({ blurRadius: 50, targetFaces, shownFaces });

test.each<[string, FaceTrail[], FaceBlurConfig, number[]]>([
	[
		"somebody beside a chosen face stays as they are",
		[face(0.2, 0, 9), face(0.7, 2, 8), face(0.4, 5, 9)],
		chosen([at(0.2, 3)]),
		[0],
	],
	[
		"where nobody is left out, all are meant who come later",
		[face(0.2, 0, 9), face(0.7, 2, 8), face(0.4, 5, 9)],
		chosen([at(0.2, 1)], [at(0.4, 6)]),
		[0, 1],
	],
	[
		"who comes after a chosen face has left may be the same",
		[face(0.2, 0, 3), face(0.7, 0, 9), face(0.4, 5, 9)],
		chosen([at(0.2, 1)]),
		[0, 2],
	],
	[
		"unless the user says that it is somebody else",
		[face(0.2, 0, 3), face(0.7, 0, 9), face(0.4, 5, 9)],
		chosen([at(0.2, 1)], [at(0.4, 6)]),
		[0],
	],
	[
		"who was lost for a moment is the same, blurred or not",
		[
			face(0.2, 0, 3),
			face(0.6, 0, 3),
			face(0.2, 4, 9, [0]),
			face(0.6, 4, 9, [1]),
		],
		chosen([at(0.2, 1)], [at(0.6, 1)]),
		[0, 2],
	],
	[
		"two that came too close to each other are both blurred from then on",
		[
			face(0.2, 0, 3),
			face(0.3, 0, 3),
			face(0.2, 3, 9, [0, 1]),
			face(0.3, 3, 9, [0, 1]),
		],
		chosen([at(0.2, 1)], [at(0.3, 1)]),
		[0, 2, 3],
	],
	[
		"whoever is in the only picture that is known so far is somebody else",
		[face(0.2, 0, 0), face(0.28, 0, 0), face(0.7, 0, 0)],
		chosen([at(0.2, 0)]),
		[0],
	],
	[
		"a choice that fits no face any more may mean all that nobody has let pass",
		[face(0.2, 0, 9), face(0.7, 0, 9)],
		chosen([at(0.5, 1)], [at(0.7, 1)]),
		[0],
	],
])("%s", (_, trails, config, expected) => {
	const blurred = blurredFaces({ spans: [[0, 9]], trails }, config);
	expect(trails.flatMap((trail, i) => (blurred.has(trail) ? i : []))).toEqual(
		expected,
	);
});

test.each<[string, FaceTrail[], number | undefined]>([
	["nobody else", [face(0.2, 0, 3), face(0.7, 0, 3)], undefined],
	["found again", [face(0.2, 0, 2), face(0.2, 1.9, 3)], undefined],
	["after a cut", [face(0.2, 0, 2), face(0.7, 0, 2), face(0.4, 2.1, 3)], 2.1],
	[
		"beyond the clip",
		[face(0.2, 0, 3), face(0.7, 0, 3), face(0.4, 5, 9)],
		undefined,
	],
])("it is known when others are hidden, too: %s", (_, trails, expected) => {
	const film = { spans: [[0, 9] as const], trails };
	// The clip ends at second 4, so a newcomer at 5 doesn't count. A trail starting at 1.9
	// overlaps the chosen one at the same place and passes as its continuation; at 2.1 the chosen
	// one is over, so that start is the first guess.
	expect(firstGuessedSec(film, chosen([at(0.2, 1)]), [0, 4])).toBe(expected);
});

test("pointing at a face blurs it, and shows it when it was blurred", () => {
	const film = { spans: [], trails: [face(0.2, 0, 9), face(0.7, 0, 9)] };
	let config: FaceBlurConfig | undefined;
	// Points at one moment but reads the result at second 5, since a choice holds for the whole
	// trail.
	const point = (index: number, time: number) => {
		const faces = facesInSight(film, config, time);
		config = pointAtFace(config, faces[index] as never, time);
		return facesInSight(film, config, 5).map(({ isBlurred }) => isBlurred);
	};
	expect(point(0, 1)).toEqual([true, false]);
	expect(point(1, 2)).toEqual([true, true]);
	expect(point(0, 3)).toEqual([false, true]);
	expect(point(1, 4)).toEqual([false, false]);
	// The last target is gone, so the whole config goes, even though `shownFaces` had entries.
	expect(config).toBeUndefined();
});

test("everything is blurred where nobody has looked for faces yet", () => {
	const trails = [face(0.2, 2, 4)];
	const { trails: places = [] } = faceBlurOf(chosen([at(0.2, 3)]), {
		spans: [[1, 4]],
		trails,
	});
	/** Of the widest thing that is blurred then. */
	const widths = [0, 0.9, 1, 1.5, 3, 4, 4.1, 100].map((time) =>
		Math.max(0, ...places.map((each) => placeAt(each, time)?.[3] ?? 0)),
	);
	// 1.5 is the cover over the whole picture, 0.1 the face, and 0 a searched moment without a
	// blurred face. The cover stops 2 ms short of the span, which keeps it off seconds 1 and 4
	// themselves.
	expect(widths).toEqual([1.5, 1.5, 0, 0, 0.1, 0.1, 1.5, 1.5]);
	// A film's first picture is known, too.
	const fromStart = faceBlurOf(chosen([at(0.2, 0)]), {
		spans: [[0, 4]],
		trails: [face(0.2, 0, 4)],
	});
	const first = fromStart.trails?.map((each) => placeAt(each, 0)?.[3] ?? 0);
	expect(Math.max(...(first ?? []))).toBe(0.1);
});

test("somebody who is lost for a moment stays hidden on their way", () => {
	const lost = { ...face(0.2, 0, 3), seenSec: [0, 2.7] as const };
	const found = { ...face(0.3, 3.4, 9), seenSec: [3.7, 9] as const };
	const hidden = (...trails: FaceTrail[]) => {
		const config = chosen([at(0.2, 1)]);
		const blur = faceBlurOf(config, { spans: [[0, 9]], trails });
		return blur.trails?.some((places) => {
			const place = placeAt(places, 3.2);
			return place && Math.abs(place[1] - 0.25) < place[3] / 2;
		});
	};
	// Second 3.2 is halfway through the gap from 3 to 3.4. Both trails have a place 0.3 s beyond
	// where the face was seen, more than the 0.2 s that marks it as lost rather than cut off.
	expect(hidden(lost, found)).toBe(true);
	// Nobody goes on into another shot.
	expect(hidden(lost, { ...found, seenSec: [3.4, 9] })).toBe(false);
	expect(hidden(lost, { ...face(0.9, 3.4, 9), seenSec: [3.7, 9] })).toBe(false);
});

test("who is followed in two parts of a film is one and the same", () => {
	const early = {
		spans: [[0, 5]] as const,
		trails: [face(0.2, 0, 5), face(0.7, 1, 3)],
	};
	const late = {
		spans: [[5, 9]] as const,
		trails: [face(0.7, 5, 9), face(0.2, 5, 6)],
	};
	// Given in the wrong order on purpose: the indexes in `after` count from the earliest part.
	// Only 0.2 reaches second 5, where the parts meet; 0.7 was last there at 3, so its later trail
	// stays unlinked.
	const { spans, trails } = joinFollowed([late, early]);
	expect(spans).toEqual([[0, 9]]);
	expect(trails.map(({ after }) => after)).toEqual([
		undefined,
		undefined,
		undefined,
		[0],
	]);
});

test("a shot's first picture has its faces, though its time is rounded", () => {
	const places: FaceTrail["places"] = [
		[0.5005, 0.5, 0.5, 0.2, 0.2],
		[0.6, 0.5, 0.5, 0.2, 0.2],
	];
	expect(placeAt(places, 0.5)).toEqual(places[0]);
	// Half a millisecond early still finds the first place, 20 ms early does not.
	expect(placeAt(places, 0.48)).toBeUndefined();
});
