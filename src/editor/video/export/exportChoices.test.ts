import { expect, test } from "vitest";
import {
	emptyProject,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import { newTimelineItem } from "../../../project/timelineItem.ts";
import { expectedFilm, suggestedSettings } from "./exportChoices.ts";

const projectOf = (
	width: number,
	height: number,
	fps: number,
): ProjectState => ({
	...emptyProject,
	canvasWidth: width,
	canvasHeight: height,
	videoClips: [
		newTimelineItem({
			clipId: "a",
			label: "",
			startSec: 0,
			durationSec: 8,
			fps,
		}),
	],
});

test.each([
	[1920, 1080, 29.97, "p1080", "fps30", 1920, 1080],
	[1080, 1920, 24, "p1080", "fps25", 1080, 1920],
	[2560, 1440, 120, "k2", "fps60", 2560, 1440],
	// Right between 50 and 60.
	[1280, 720, 55, "p720", "fps50", 1280, 720],
	// Between two choices.
	[960, 540, 30, "p720", "fps30", 960, 540],
	// Smaller than the smallest choice, and still a film.
	[320, 181, 0, "p480", "fps30", 320, 180],
])(
	"a film of %i × %i at %d pictures a second is proposed as it is",
	(width, height, fps, resolution, expectedFps, ...size) => {
		const settings = suggestedSettings(projectOf(width, height, fps));
		expect(settings).toMatchObject({ resolution, fps: expectedFps });
		const film = expectedFilm(settings, { width, height }, 8);
		expect([film.width, film.height]).toEqual(size);
	},
);

test("the size follows from the bitrates and the length", () => {
	const settings = {
		resolution: "p1080",
		fps: "fps30",
		bitrate: "mbps10",
	} as const;
	const canvas = { width: 1920, height: 1080 };
	expect(expectedFilm(settings, canvas, 80).bytes / 1e6).toBeCloseTo(104, 0);
});
