import { expect, test } from "vitest";
import { item, project } from "../timeline/timelineFixtures.ts";
import { buildEditDecisionList } from "./buildEditDecisionList.ts";

const files = {
	mediaPath: ({ clipId }: { clipId: string }) => `/data/${clipId}.mp4`,
	transitionShader: (path: string) => `source of ${path}`,
};
const transition = { shaderPath: "fade", durationSec: 1, uniforms: { u: 2 } };

test("clips overlap by their transitions; the last one has none", () => {
	const clips = ["a", "b", "c"].map((id) => item(id, 0, 4, { transition }));
	const edl = buildEditDecisionList(project({ videoClips: clips }), files);
	expect(edl.clips.map(({ offsetSec }) => offsetSec)).toEqual([0, 3, 6]);
	expect(edl).not.toHaveProperty("totalDurationSec");
	const fade = { shaderSource: "source of fade", durationSec: 1 };
	expect(edl.transitions).toEqual([
		{ ...fade, fromClipIndex: 0, toClipIndex: 1, uniforms: { u: 2 } },
		{ ...fade, fromClipIndex: 1, toClipIndex: 2, uniforms: { u: 2 } },
	]);
});

test("a clip's source range follows its speed and always fills its length", () => {
	const range = (fields: Parameters<typeof item>[3]) => {
		const clip = item("a", 0, 3, { trimStartSec: 1, ...fields });
		const videoClips = [clip];
		const edl = buildEditDecisionList(project({ videoClips }), files);
		return edl.clips[0];
	};
	expect(range({ speedFactor: 2 })).toMatchObject({
		trimStartSec: 1,
		trimEndSec: 7,
	});
	expect(range({ speedFactor: 0 })).toMatchObject({
		speedFactor: 1,
		trimEndSec: 4,
	});
	// 1 s at double speed, then normal: a shorter and a longer curve than the clip.
	const curve = (end: number) => [
		{ sourceEndSec: 2, speed: 2 },
		{ sourceEndSec: end, speed: 1 },
	];
	for (const end of [3, 9])
		expect(range({ speedSegments: curve(end) })).toMatchObject({
			trimEndSec: 5,
			speedSegments: curve(4),
		});
});

test("a text that runs past the video makes the whole longer", () => {
	const tracks = {
		videoClips: [item("a", 0, 4)],
		textClips: [item("t", 3, 3)],
	};
	const edl = buildEditDecisionList(project(tracks), files);
	expect(edl.totalDurationSec).toBe(6);
});
