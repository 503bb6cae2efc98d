import { expect, test } from "vitest";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import { deleteItem } from "../edits/deleteItem.ts";
import { splitItem } from "../edits/splitItem.ts";
import { item, project, spans } from "../timelineFixtures.ts";
import { followOverlays, overlayHeardIn } from "./overlayVoice.ts";
import { withCaptions } from "./withCaptions.ts";

const box = { posX: 0.1, posY: 0.2, sizeW: 0.4, sizeH: 0.4, rotation: 0 };
const media = { contentDurationSec: 10, isVideoOverlay: true, box };

const film = project(
	{
		videoClips: [item("clip_0", 0, 10, { contentDurationSec: 10 })],
		videoOverlayClips: [item("overlay_1", 2, 6, media)],
	},
	{ canvasWidth: 900, canvasHeight: 1600, nextOverlayId: 2 },
);

const speak = (project: ProjectState, captionsId: string, clipId: string) =>
	withCaptions(project, {
		captionsId,
		clipId,
		lines: [
			{ startSec: 1, endSec: 2, text: "one", wordTimes: [1] },
			{ startSec: 4, endSec: 5, text: "two", wordTimes: [4] },
		],
		style: "",
		aspect: 4,
		label: "",
	});

const both = speak(
	speak(film, "overlay_2", "clip_0"),
	"overlay_3",
	"overlay_1",
);

const change = (edit: (project: ProjectState) => ProjectState) =>
	followOverlays(both, edit(both));

test("captions of a video over the film stand in it, beside those of the film", () => {
	expect(spans(both.textClips)).toEqual({
		overlay_2: [1, 5],
		overlay_3: [3, 7],
	});
	const [ofFilm, ofOverlay] = both.textClips;
	expect(ofFilm && overlayHeardIn(ofFilm, both)).toBeUndefined();
	const { posX = 0, posY = 0, sizeW = 1, sizeH = 1 } = ofOverlay?.box ?? {};
	expect(posX).toBeGreaterThan(0.1);
	expect(posX + sizeW).toBeLessThan(0.5);
	expect(posY).toBeGreaterThan(0.4);
	expect(posY + sizeH).toBeLessThan(0.6);
	// Each takes only the place of its own.
	const again = speak(both, "overlay_4", "overlay_1");
	expect(again.textClips.map(({ clipId }) => clipId)).toEqual([
		"overlay_2",
		"overlay_4",
	]);
});

test("they go where their video goes, and with it", () => {
	const moved = change((project) => ({
		...project,
		videoOverlayClips: project.videoOverlayClips.map((overlay) => ({
			...overlay,
			startSec: 3,
			box: { ...box, posX: 0.5 },
		})),
	}));
	expect(spans(moved.textClips)).toEqual({
		overlay_2: [1, 5],
		overlay_3: [4, 8],
	});
	const [, captions] = moved.textClips;
	expect(captions && overlayHeardIn(captions, moved)?.clipId).toBe("overlay_1");

	const cut = change((project) =>
		splitItem(
			project,
			{ clipId: "overlay_1", cutSec: 3 },
			{ clipId: "overlay_9" },
		),
	);
	expect(spans(cut.textClips)).toEqual({
		overlay_2: [1, 5],
		overlay_3: [3, 5],
		overlay_4: [5, 7],
	});
	const without = change((project) => deleteItem(project, "overlay_1"));
	expect(spans(without.textClips)).toEqual({ overlay_2: [1, 5] });
});
