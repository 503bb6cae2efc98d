import { expect, test } from "vitest";
import type { ProjectState } from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import type { OpenProject } from "../film/openProject.ts";
import { item, project, spans } from "../timeline/timelineFixtures.ts";
import { addSound, replaceSound } from "./addSound.ts";

/** A film of ten seconds, open in an editor that has just enough for sounds. */
function openFilm(sounds: TimelineItem[], soundSec: number, playheadSec = 0) {
	const film = project({
		videoClips: [item("clip_0", 0, 10)],
		audioClips: sounds,
	});
	const session = {
		project: { value: film },
		view: { playheadSec, pixelsPerSecond: 50 },
		engine: { compositorProbe: async () => ({ duration: soundSec }) },
		takeId: () => "new",
		edit: async (_: unknown, change: (now: ProjectState) => ProjectState) => {
			session.project.value = change(session.project.value);
		},
	};
	return session as typeof session & OpenProject;
}

test.each([
	["a song from the playhead on", 60, 4, [4, 10]],
	["a song when the film has played", 60, 10, [0, 10]],
	["a short sound when the film has played", 2, 10, [8, 10]],
])("%s ends with the film", async (_, soundSec, playheadSec, span) => {
	const session = openFilm([], soundSec, playheadSec);
	await addSound(session, "song.mp3", "song");
	expect(spans(session.project.value.audioClips)).toEqual({ new: span });
});

test("a sound that took a while to come begins where it was asked for", async () => {
	const session = openFilm([], 2, 3);
	const askedIn = session.view;
	session.view = { ...askedIn, playheadSec: 7 };
	await addSound(session, "song.mp3", "song", askedIn);
	expect(spans(session.project.value.audioClips)).toEqual({ new: [3, 5] });
});

const whole = { contentDurationSec: 2 };
const cut = { contentDurationSec: 50, trimStartSec: 7 };

test.each([
	["a whole sound", item("a", 3, 2, whole), 60, [3, 10]],
	["a whole sound behind the film", item("a", 9, 2, whole), 60, [9, 11]],
	["a part of a song", item("a", 1, 4, cut), 60, [1, 5]],
	["a part of a song by a short one", item("a", 1, 4, cut), 3, [1, 4]],
])("%s is replaced without a longer film", async (_, sound, soundSec, span) => {
	const session = openFilm([{ ...sound, audioFadeOutSec: 1 }], soundSec);
	await replaceSound(session, "a", "other.mp3", "other");
	const { audioClips } = session.project.value;
	expect(spans(audioClips)).toEqual({ a: span });
	expect(audioClips[0]?.audioFadeOutSec).toBe(1);
});
