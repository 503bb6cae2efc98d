/*
 * Restyles clips of a real film and reads the files that come out, picture by picture. A film of
 * two strong colours is made once; each test opens a new project with it, while the engine is
 * shared. How colourful a picture is tells its style: pencil leaves hardly any colour, comic keeps
 * much of it. The tests follow the times of the pictures, the trim of the clip and its last prompt
 * through restyling, undo, cutting and the way back to the plain film.
 */
import { afterEach, beforeAll, beforeEach, expect, test } from "vitest";
import { openMedia } from "../../../../../engine/media/openMedia.ts";
import { makeVideo } from "../../../../../engine/media/testVideo.ts";
import {
	loadLocalFiles,
	openLocalFile,
} from "../../../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../../../project/clips/videoInfo.ts";
import { changeItem } from "../../../../project/projectDocument.ts";
import { RecordingEngine } from "../../film/recordingEngine.testing.ts";
import { createVideoProject } from "../../session/createVideoProject.ts";
import { EditorSession } from "../../session/editorSession.ts";
import { splitAtPlayhead } from "../../session/splitAtPlayhead.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import { drawnMediaOf, plainAgain } from "./plainMedia.ts";
import { restyleClip } from "./restyleClip.ts";

const engine = new RecordingEngine();
let session: EditorSession;
let film: File;

beforeAll(async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	film = await makeVideo({
		seconds: 4,
		fps: 15,
		// The square moves 40 pixels a second, so pictures of different moments differ.
		draw(context, timeSec) {
			context.fillStyle = "#e06010";
			context.fillRect(0, 0, 320, 180);
			context.fillStyle = "#1040c0";
			context.fillRect(40 * timeSec, 40, 90, 90);
		},
	});
});

beforeEach(async () => {
	// The engine is shared and the tests change this length, so it is set back before a film is
	// opened. Before other work a test sets it to the length of the film to be made.
	engine.probed = { ...engine.probed, duration: 4 };
	session = await EditorSession.open(
		await createVideoProject(film, engine),
		engine,
	);
});

afterEach(() => session.close());

const clip = () => session.project.value.videoClips[0];
const again = {
	style: {
		path: "packages/gui_editor_video/assets/ai_video_editing/glsl/pencil.glsl",
		prompt: "Pencil",
	},
};

/** The pictures of the clip's film: when each begins, and how colourful it is. */
async function picturesNow(item = clip()) {
	const path = new ItemFiles(session.projectFolder).mediaPath(item as never);
	const media = await openMedia(await openLocalFile(path));
	const reader = media.pictures();
	const canvas = new OffscreenCanvas(32, 32);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const pictures = new Map<number, number>();
	// Steps of half a picture's length at 15 fps meet pictures more than once; the map keeps one
	// entry for each time, in hundredths of a second.
	for (let at = 0; at < media.info.duration; at += 1 / 30) {
		const picture = await reader?.frameAt(at);
		if (!picture) break;
		context.drawImage(picture.image, 0, 0, 32, 32);
		const { data } = context.getImageData(0, 0, 32, 32);
		let colour = 0;
		for (let i = 0; i < data.length; i += 4) {
			const [r = 0, g = 0, b = 0] = data.subarray(i, i + 3);
			// The spread between the strongest and the weakest channel, averaged over 32 * 32 =
			// 1024 pixels. Grey gives 0, the orange 224 - 16 = 208 and the blue 192 - 16 = 176.
			colour += (Math.max(r, g, b) - Math.min(r, g, b)) / 1024;
		}
		pictures.set(Math.round(picture.timeSec * 100), colour);
		picture.close();
	}
	reader?.close();
	media.close();
	return pictures;
}

test("every picture of a clip is drawn, at its time, and one undo brings all back", async () => {
	const before = await picturesNow();
	expect(Math.min(...before.values())).toBeGreaterThan(100);
	await restyleClip(session, { clipIds: ["clip_0"], again });
	const drawn = await picturesNow();
	expect([...drawn.keys()]).toEqual([...before.keys()]);
	expect(Math.max(...drawn.values())).toBeLessThan(20);
	expect(clip()?.lastAiEditPrompt).toBe("Pencil");
	await session.undo();
	expect(await picturesNow()).toEqual(before);
	expect(clip()?.lastAiEditPrompt).toBeUndefined();
});

test("only what is seen of a long film is drawn, and stays where it was", async () => {
	await session.edit("trim", (project) =>
		changeItem(project, "clip_0", (item) => ({
			...item,
			trimStartSec: 1,
			durationSec: 2,
		})),
	);
	engine.probed = { ...engine.probed, duration: 2 };
	await restyleClip(session, { clipIds: ["clip_0"], again });
	const drawn = await picturesNow();
	// In hundredths of a second: the drawn film must end near 2 seconds, though the filmed one has
	// 4.
	expect(Math.max(...drawn.keys())).toBeLessThan(225);
	// The new film begins where the clip was trimmed to, so nothing is left to trim at its start.
	expect(clip()).toMatchObject({ trimStartSec: 0, durationSec: 2 });

	// Another style begins from the film as it was: a pencil leaves no colours.
	const path = again.style.path.replace("pencil", "comic");
	const comic = { style: { path, prompt: "Comic" } };
	await restyleClip(session, { clipIds: ["clip_0"], again: comic });
	const colourful = await picturesNow();
	expect([...colourful.keys()]).toEqual([...drawn.keys()]);
	// Had comic been drawn from the pencil film, there would be no colour left to find.
	expect(Math.min(...colourful.values())).toBeGreaterThan(50);
	// One step back for each style; the trim before them stays.
	await session.undo();
	await session.undo();
	expect(clip()).toMatchObject({ trimStartSec: 1, durationSec: 2 });
});

test("a clip knows its style, also where it was cut, and comes back as it was filmed", async () => {
	await session.edit("trim", (project) =>
		changeItem(project, "clip_0", (item) => ({
			...item,
			trimStartSec: 1,
			durationSec: 2,
		})),
	);
	// This reads the whole file, which trimming leaves alone, so it can be compared with the plain
	// film at the end.
	const before = await picturesNow();
	engine.probed = { ...engine.probed, duration: 2 };
	await restyleClip(session, { clipIds: ["clip_0"], again });
	await session.playback.seek(1);
	const cut = await splitAtPlayhead(session);
	await cut?.shown;
	const piece = session.project.value.videoClips[1];
	if (!piece) throw new Error("The clip was not cut.");
	const drawn = await drawnMediaOf(session, piece);
	expect(drawn?.style).toBe("pencil");
	// The plain film is whole again: with a drawing that begins at second 1, its part is [-1, 3].
	// The piece began 1 second into the drawing, so it now begins at 2.
	engine.probed = { ...engine.probed, duration: 4 };
	if (drawn)
		await session.edit("plain", await plainAgain(session, piece, drawn));
	const [first, second] = session.project.value.videoClips;
	expect(second).toMatchObject({
		trimStartSec: 2,
		durationSec: 1,
		contentDurationSec: 4,
	});
	expect(second?.lastAiEditPrompt).toBeUndefined();
	expect(await picturesNow(second)).toEqual(before);
	expect(first?.lastAiEditPrompt).toBe("Pencil");
});
