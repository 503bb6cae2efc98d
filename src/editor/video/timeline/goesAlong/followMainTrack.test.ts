/*
 * Tests that texts and filters follow when a clip of the main track changes, with link mode on and
 * off. Each edit takes 2 s from the film of 8 s, so "b" begins at 2 instead of 4 and the end is at
 * 6.
 */
import { expect, test } from "vitest";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import { applyMotionToClip } from "../edits/changeSpeed.ts";
import { replaceMedia } from "../edits/replaceMedia.ts";
import { setTransition } from "../edits/setTransition.ts";
import { item, project, spans } from "../timelineFixtures.ts";

const media = { version: 1, label: "", fps: 30, width: 640, height: 360 };

/**
 * The names are also the titles of the cases below, which look their edit up here.
 */
const edits: Record<string, (now: ProjectState) => ProjectState> = {
	"plays twice as fast": (now) => applyMotionToClip(now, "a", 2),
	"gets a shorter video": (now) =>
		replaceMedia(now, "a", { ...media, durationSec: 2, path: "new.mp4" }),
	"passes into the next one": (now) =>
		setTransition(now, "a", {
			shaderPath: "fade.glsl",
			durationSec: 2,
			uniforms: {},
		}),
};

/** Two clips of 4 s; a text on each, and a filter over both. */
const before = (linkMode: boolean) =>
	project(
		{
			videoClips: [
				item("a", 0, 4, { trimStartSec: 1, contentDurationSec: 9 }),
				item("b", 0, 4),
			],
			textClips: [item("early", 0, 2), item("late", 5, 2)],
			filterClips: [item("filter", 0, 8)],
		},
		{ linkMode },
	);

// "late" lies 1 s into "b" and so moves from 5 to 3. "early" shrinks only where "a" plays faster:
// its 2 s then pass in 1.
test.each([
	["plays twice as fast", [0, 1], [3, 5]],
	["gets a shorter video", [0, 2], [3, 5]],
	["passes into the next one", [0, 2], [3, 5]],
])("a clip that %s takes linked items along", (name, early, late) => {
	const linked = edits[name]?.(before(true));
	expect(spans(linked?.textClips ?? [])).toEqual({ early, late });
	expect(spans(linked?.filterClips ?? [])).toEqual({ filter: [0, 6] });

	// Unlinked, "late" stays at 5 and loses what lay after 6.
	const free = edits[name]?.(before(false));
	// What goes on past the last picture would make the film longer.
	expect(spans(free?.textClips ?? [])).toEqual({ early: [0, 2], late: [5, 6] });
	expect(spans(free?.filterClips ?? [])).toEqual({ filter: [0, 6] });
});
