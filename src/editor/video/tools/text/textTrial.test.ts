import { expect, test, vi } from "vitest";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import {
	emptyProject,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import { newTimelineItem } from "../../../../project/timelineItem.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { TextTrial } from "./textTrial.ts";

vi.stubGlobal("window", globalThis);

test("of captions, only the one under the playhead gets other words", () => {
	const cue = (overlayId: string, offsetStartSec: number) => ({
		overlayId,
		offsetStartSec,
		offsetEndSec: offsetStartSec + 1,
		text: overlayId,
		wordTimes: [offsetStartSec],
	});
	const captions = newTimelineItem({
		clipId: "captions",
		label: "Captions",
		startSec: 2,
		fps: 0,
		durationSec: 3,
		lottieAssetPath: "lottie_texts/static.json",
		captionCues: [cue("one", 0), cue("two", 1), cue("three", 2)],
	});
	const project = new ValueNotifier<ProjectState>({
		...emptyProject,
		textClips: [captions],
	});
	const session = {
		project,
		selectedId: new ValueNotifier("captions"),
		selectedItem: captions,
		toolbox: { open: new ValueNotifier(undefined) },
		playback: {
			playhead: new ValueNotifier(3.5),
			seek: async () => {},
			stopPreviewPlayback: async () => {},
		},
		change: (change: (before: ProjectState) => ProjectState) => {
			project.value = change(project.value);
		},
	} as unknown as EditorSession;
	const trial = new TextTrial(session);
	expect(trial.words).toBe("two");
	// Typed anew, letter by letter.
	for (const typed of ["tw", "", "a", "a ", "a b"]) trial.setWords(typed);
	trial.setFont("Anton");
	trial.end();
	const [changed] = project.value.textClips;
	expect(changed?.captionCues?.map(({ text }) => text)).toEqual([
		"one",
		"a b",
		"three",
	]);
	expect(changed?.captionCues?.[1]?.wordTimes).toEqual([
		1,
		expect.closeTo(1.67),
	]);
	expect(changed).toMatchObject({ label: "Captions", fontFamily: "Anton" });
});
