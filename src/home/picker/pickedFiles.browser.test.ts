/*
 * Hands files to `beginVideoProject` without any chooser and checks the stored project in a real
 * browser with the real engine. Each row of the table pairs files with the clips they should
 * become, or with words from the error when none can be used. The sample media are made or fetched
 * once, before the tests. The last test is about the number of picks noted in the project's
 * config, and how `tellOfLostPicks` uses it up.
 */
import { beforeAll, expect, test } from "vitest";
import movingWebpUrl from "../../../engine/media/fixtures/moving.webp?url";
import filmWithNothingUrl from "../../../engine/media/fixtures/nothing.mp4?url";
import { makeVideo } from "../../../engine/media/testVideo.ts";
import {
	beginVideoProject,
	projectInMaking,
} from "../../editor/video/session/createVideoProject.ts";
import { EditorSession } from "../../editor/video/session/editorSession.ts";
import { tellOfLostPicks } from "../../editor/video/session/tellOfLostPicks.ts";
import type { CompositorController } from "../../native/compositorController.ts";
import {
	activeCompositorEngine,
	setActiveCompositorEngine,
} from "../../native/compositorEngine.ts";
import {
	listLocalFiles,
	loadLocalFiles,
} from "../../platform/files/localFiles.ts";
import {
	changeProjectConfig,
	readProjectConfig,
} from "../../project/folders/projectFolders.ts";
import { currentToast } from "../../ui/overlay/toasts.ts";

/**
 * Filled in `beforeAll`, which runs after the table below is built; that is why its rows hold
 * functions that make the files, not the files themselves.
 */
let engine: CompositorController;
let video: File;
let photo: Blob;

let movingWebp: Blob;
let filmWithNothing: Blob;

beforeAll(async () => {
	movingWebp = await (await fetch(movingWebpUrl)).blob();
	filmWithNothing = await (await fetch(filmWithNothingUrl)).blob();
	await loadLocalFiles();
	setActiveCompositorEngine();
	engine = activeCompositorEngine() as CompositorController;
	video = await makeVideo({ seconds: 1 });
	const canvas = new OffscreenCanvas(60, 80);
	canvas.getContext("2d")?.fillRect(0, 0, 60, 80);
	photo = await canvas.convertToBlob({ type: "image/jpeg" });
});

/** Two small pictures, half a second each. */
const gif = Uint8Array.from(
	atob(
		"R0lGODlhAgACAIAAAP8AAAAA/yH/C05FVFNDQVBFMi4wAwEAAAAh+QQAMgAAACwAAAAAAgACAAACAwQIFAAh+QQAMgAAACwAAAAAAgACAAACA0yYFAA7",
	),
	(letter) => letter.charCodeAt(0),
);

/**
 * Keeps the beginning and loses the end, as when a copy breaks off: a part of 0.8 drops the last
 * fifth of the bytes.
 */
const cut = (file: Blob, part: number) => file.slice(0, file.size * part);

// A list names the clips in the order picked, with their length; a string is part of the error
// message. Files that are usable keep their order when others between them are left out.
test.each<[string, () => File[], string[] | string]>([
	["a video", () => [new File([video], "a.mp4")], ["video 1s"]],
	["a photo", () => [new File([photo], "a.JPG")], ["photo 3s"]],
	[
		"photos and a video",
		() => [
			new File([photo], "1.jpg"),
			new File([video], "2.mov"),
			new File([photo], "3", { type: "image/jpeg" }),
		],
		["photo 3s", "video 1s", "photo 3s"],
	],
	[
		"a GIF, which keeps moving",
		() => [new File([gif], "a.gif", { type: "image/gif" })],
		["video 1s"],
	],
	[
		"a photo by its name that moves",
		() => [new File([movingWebp], "a.webp", { type: "image/webp" })],
		["video 0.4s"],
	],
	[
		"a film without anything in it",
		() => [new File([filmWithNothing], "a.mp4", { type: "video/mp4" })],
		"is empty",
	],
	[
		"a name with spaces and emoji",
		() => [new File([video], "Été à la plage 🏖️ #1 100%.mp4")],
		["video 1s"],
	],
	[
		"a name with backslashes",
		() => [new File([video], "a\\b.c\\d"), new File([photo], "C:\\e.jpg")],
		["video 1s", "photo 3s"],
	],
	[
		"a video named like a photo",
		() => [new File([video], "a.png")],
		["video 1s"],
	],
	[
		"unusable files among others",
		() => [
			new File(["?"], "a.mp4"),
			new File([photo], "b.jpg"),
			new File([], "c.jpg"),
			new File([video], "d.mp4"),
		],
		["photo 3s", "video 1s"],
	],
	[
		"a text",
		() => [new File(["Dear Ann,"], "a.txt")],
		"isn't a video or a photo",
	],
	[
		"an older kind of video",
		() => [new File(["RIFF\0\0\n\0AVI LIST"], "a.avi")],
		"can't be opened here",
	],
	["an empty file", () => [new File([], "a.mp4")], "is empty"],
	["an empty photo", () => [new File([], "a.jpg")], "is empty"],
	[
		"a video without its end",
		() => [new File([cut(video, 0.8)], "a.mp4")],
		["video 0.5s"],
	],
	[
		"a video of which no picture has arrived",
		() => [new File([cut(video, 0.5)], "a.mp4")],
		"incomplete",
	],
	[
		"the first bytes of a video",
		() => [new File([cut(video, 0.01)], "a.mp4")],
		"incomplete",
	],
	[
		"a broken photo",
		() => [new File([cut(photo, 0.1)], "a.jpg")],
		"incomplete",
	],
])("picking %s", async (_, files, expected) => {
	const projects = () =>
		listLocalFiles("projects/").filter((path) => path.endsWith("config.json"));
	// Noted before the project begins, so that a failed one can be shown to leave nothing behind.
	const before = projects();
	const leftOut: string[] = [];
	// The callback hears of each file that is left out while the others go on; `made` fails only
	// when none is usable.
	const { folder, made } = beginVideoProject(files(), engine, ({ message }) =>
		leftOut.push(message),
	);
	// Fetched while the project is still being made, so its progress can be read afterwards.
	const making = projectInMaking(folder);
	if (typeof expected === "string") {
		await expect(made).rejects.toThrow(expected);
		expect(projects()).toEqual(before);
		return;
	}
	await made;
	// Counts each file that has been dealt with, also the unusable ones: four picked files give 4,
	// though only two become clips.
	expect(making?.stored.value).toBe(files().length);
	const session = await EditorSession.open(folder, engine);
	const { videoClips } = session.project.value;
	// The plus sign turns the rounded text back into a number, which drops a needless zero: 1.04
	// becomes "1.0" and then 1, while 0.4 stays 0.4.
	expect(
		videoClips.map(
			({ isImage, durationSec }) =>
				`${isImage ? "photo" : "video"} ${+durationSec.toFixed(1)}s`,
		),
	).toEqual(expected);
	// Each file is either a clip or reported: of four files with two clips, two messages must have
	// come.
	expect(leftOut).toHaveLength(files().length - expected.length);
	// The picked clips are where the project starts, not a step that can be undone.
	expect(session.canUndo.value).toBe(false);
	await session.close();
});

test("whoever picked more than came in before the browser ended hears of that, once", async () => {
	const files = [new File([photo], "1.jpg"), new File([photo], "2.jpg")];
	const { folder, made } = beginVideoProject(files, engine);
	await made;
	const session = await EditorSession.open(folder, engine);
	// Both photos came in, so there is nothing to tell.
	await tellOfLostPicks(session);
	expect(currentToast.value).toBeUndefined();
	// Pretends that five were picked, as if the browser had ended after two.
	await changeProjectConfig(folder, { picked: 5 });
	await tellOfLostPicks(session);
	expect(currentToast.value?.text).toContain("2 of 5");
	// Telling removes the number, which is what keeps the message from coming again.
	expect((await readProjectConfig(folder))?.picked).toBeUndefined();
	await session.close();
});
