import { beforeAll, expect, test } from "vitest";
import { loadLocalFiles } from "../../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../../project/clips/videoInfo.ts";
import { RecordingEngine } from "../film/recordingEngine.testing.ts";
import { createVideoProject } from "../session/createVideoProject.ts";
import { EditorSession } from "../session/editorSession.ts";
import { bringMissingMedia, missingMedia } from "./missingMedia.ts";

beforeAll(async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
});

/** As one that its own program changes while it is being copied. */
function unreadableFile(): File {
	const file = new File(["a video"], "Holiday.mov");
	file.slice = () => {
		throw new DOMException("It has changed", "NotReadableError");
	};
	return file;
}

test.each([
	["the same film, which takes its old place", 0, 0],
	["another film, which replaces it", 5, 1],
])("a missing film is brought as %s", async (_, longerBySec, version) => {
	const engine = new RecordingEngine();
	const folder = await createVideoProject(unreadableFile(), engine);
	const session = await EditorSession.open(folder, engine);
	const missing = () => missingMedia(folder, session.project.value);
	await expect.poll(missing).toMatchObject([{ name: "Holiday.mov" }]);
	await session.duplicateTimelineItem("clip_0");
	expect(missing()[0]?.items).toHaveLength(2);

	const { probed } = engine;
	engine.probed = { ...probed, duration: probed.duration + longerBySec };
	const [film] = missing();
	if (!film) throw new Error("Nothing is missing");
	await bringMissingMedia(session, film, new File(["a video"], "film.mov"));
	expect(missing()).toEqual([]);
	const versions = session.project.value.videoClips.map(
		({ activeVersion }) => activeVersion,
	);
	expect(versions).toEqual([version, version]);
	await session.close();
});
