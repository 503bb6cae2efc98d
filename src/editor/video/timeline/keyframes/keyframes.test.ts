import { expect, test } from "vitest";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { item, project } from "../timelineFixtures.ts";
import {
	keyframeablePropertiesOf,
	keyframedProperties,
} from "./keyframeProperties.ts";
import {
	addKeyframeAt,
	addKeyframeOfAll,
	cutKeyframes,
	deleteKeyframeNear,
	followKeyframesOnValueChange,
	remapKeyframes,
	setKeyframedValue,
	setKeyframeEasing,
	shiftItemKeyframes,
} from "./keyframes.ts";

const plain = item("clip_0", 10, 5);
const faded = [
	[1, 100],
	[3, 0],
].reduce((it, [t, v]) => addKeyframeAt(it, "opacity", t ?? 0, v ?? 0), plain);

test("a keyframe near another one replaces it, and keeps its easing", () => {
	const eased = setKeyframeEasing(faded, 1, "easeInSine");
	const near = addKeyframeAt(eased, "opacity", 1.02, 50);
	expect(near.keyframeTimes).toEqual([1, 3]);
	expect(near.keyframes.opacity?.[0]).toEqual({ t: 1, v: 50, e: "easeInSine" });
	expect(addKeyframeAt(faded, "opacity", 1.05, 50).keyframeTimes).toEqual([
		1, 1.05, 3,
	]);
	expect(addKeyframeAt(plain, "volume", 1, 50)).toBe(plain);
	expect(addKeyframeAt(plain, "opacity", 1, Number.NaN)).toBe(plain);
});

test("a keyframe of all properties holds what is shown there", () => {
	const tracks = project({ videoClips: [faded] });
	const properties = keyframeablePropertiesOf(tracks, faded);
	const marked = addKeyframeOfAll(faded, properties, 2);
	expect(marked.keyframes.opacity?.[1]).toEqual({ t: 2, v: 50 });
	expect(marked.keyframes.canvasScale).toEqual([{ t: 2, v: 1 }]);
	expect(keyframedProperties(marked)).toEqual(new Set(["opacity"]));
	expect(deleteKeyframeNear(marked, 2.01)).toEqual(faded);
	expect(addKeyframeOfAll(faded, properties, 5)).toBe(faded);
	// Also before the first one, and behind the last.
	const ends = [0, 4].map((t) => addKeyframeOfAll(faded, properties, t));
	const shown = ends.map(({ keyframes }) => keyframes.opacity);
	expect(shown.map((points) => points?.map(({ v }) => v))).toEqual([
		[100, 100, 0],
		[100, 0, 0],
	]);
});

test("what a wide finger does to a keyframe leaves those beside it alone", () => {
	const close = addKeyframeAt(faded, "opacity", 1.1, 50);
	const values = ({ keyframes }: TimelineItem, name = "opacity") =>
		keyframes[name]?.map(({ t, v }) => [t, v]);
	const wide = 1;
	expect(values(setKeyframedValue(close, "opacity", 1.2, 70, wide))).toEqual([
		[1, 100],
		[1.1, 70],
		[3, 0],
	]);
	const scaled = setKeyframedValue(close, "canvasScale", 1.2, 2, wide);
	expect(values(scaled, "canvasScale")).toEqual([
		[1, 1],
		[1.1, 2],
		[3, 1],
	]);
	expect(deleteKeyframeNear(close, 1.2, wide)).toEqual(faded);
});

test("keyframes that a fast clip brings together part again when it is slow", () => {
	const animated = [0, 0.1, 0.2, 0.3].reduce(
		(it, t) => addKeyframeAt(it, "opacity", t, 100 * t),
		plain,
	);
	const fast = remapKeyframes(animated, (time) => time / 8);
	expect(remapKeyframes(fast, (time) => time * 8)).toEqual(animated);
});

test("a property's first value on one keyframe leaves the others as they were", () => {
	const scaled = setKeyframedValue(faded, "canvasScale", 3, 2);
	expect(scaled.keyframes.canvasScale).toEqual([
		{ t: 1, v: 1 },
		{ t: 3, v: 2 },
	]);
});

test("keyframes with the old value follow a new one", () => {
	const followed = followKeyframesOnValueChange(faded, "opacity", 100, 80);
	expect(followed.keyframes.opacity?.map(({ v }) => v)).toEqual([80, 0]);
});

test("keyframes stay on the content and end with the item", () => {
	const shorter = { ...faded, durationSec: 2.97 };
	expect(shiftItemKeyframes(shorter, 0).keyframeTimes).toEqual([1, 3]);
	const shifted = shiftItemKeyframes(faded, -2);
	expect(shifted.keyframeTimes).toEqual([1]);
	expect(shifted.keyframes).toEqual({ opacity: [{ t: 1, v: 0 }] });
});

test("a cut gives both pieces the value shown at it", () => {
	const near = addKeyframeAt(faded, "opacity", 2.02, 40);
	const [first, second] = cutKeyframes(near, 2);
	expect(first.keyframeTimes).toEqual([1, 2]);
	expect(second.keyframeTimes).toEqual([0, 1]);
	const middle = first.keyframes.opacity?.[1]?.v;
	expect(middle).toBeCloseTo(41.18, 1);
	expect(second.keyframes.opacity).toEqual([
		{ t: 0, v: middle },
		{ t: 1, v: 0 },
	]);
});

test("a tune filter animates what it tunes", () => {
	const of = (more: object) => {
		const filter = item("filter_0", 0, 5, more);
		return keyframeablePropertiesOf(project({ filterClips: [filter] }), filter);
	};
	const tuneValues = { colorRed: 5, warmness: 20 };
	expect(of({ tuneValues })).toEqual(["warmth", "colorRed"]);
	const keyframes = { contrast: [{ t: 0, v: 1 }] };
	expect(of({ keyframes })).toEqual(["contrast"]);
	expect(of({ effectFilePath: "a.cube" })).toEqual(["intensity"]);
});
