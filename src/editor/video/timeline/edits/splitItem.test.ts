import { expect, test } from "vitest";
import { valueAt } from "../../../../../engine/keyframes/evaluateKeyframes.ts";
import { item, project } from "../timelineFixtures.ts";
import { splitItem } from "./splitItem.ts";

test("a cut sound fades in and out where it did before, and nowhere else", () => {
	const fades = { audioFadeInSec: 1, audioFadeOutSec: 2 };
	const film = project({ audioClips: [item("a", 0, 8, fades)] });
	const cut = { clipId: "a", cutSec: 3 };
	expect(splitItem(film, cut, { clipId: "b" }).audioClips).toMatchObject([
		{ audioFadeInSec: 1, audioFadeOutSec: 0 },
		{ audioFadeInSec: 0, audioFadeOutSec: 2 },
	]);
});

test("a cut overlay moves on as if it were whole", () => {
	const posX = [
		{ t: 0, v: 0 },
		{ t: 4, v: 0.8 },
	];
	const overlay = item("o", 0, 4, {
		overlayId: "o",
		isVideoOverlay: true,
		keyframeTimes: [0, 4],
		keyframes: { posX },
	});
	const { videoOverlayClips } = splitItem(
		project({ videoOverlayClips: [overlay] }),
		{ clipId: "o", cutSec: 1 },
		{ clipId: "p" },
	);
	const [first, second] = videoOverlayClips.map(({ keyframes }) => keyframes);
	expect([0, 0.5, 1].map((time) => valueAt(first?.posX, time))).toEqual([
		0, 0.1, 0.2,
	]);
	expect([0, 1, 3].map((time) => valueAt(second?.posX, time))).toEqual([
		expect.closeTo(0.2),
		expect.closeTo(0.4),
		expect.closeTo(0.8),
	]);
});
