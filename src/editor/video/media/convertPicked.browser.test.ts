/*
 * Puts picked files through prepareClipMedia in a browser and checks what converting does: a video
 * becomes playable, lost sound comes back, and what can't be used is refused. FFmpeg makes the
 * videos it needs itself, and one MPEG-2 file made before the tests serves several of them. Direct
 * calls of prepareClipMedia each have their own folder prefix, so that no test finds files of
 * another. Cancelling goes through the list of running conversions. The last test puts an
 * EditorSession around it all and closes that in the middle of a conversion.
 */
import { beforeAll, expect, test } from "vitest";
import { makeVideo } from "../../../../engine/media/testVideo.ts";
import { ffmpegService } from "../../../media/ffmpeg/ffmpegService.ts";
import { CompositorController } from "../../../native/compositorController.ts";
import {
	engineFiles,
	loadLocalFiles,
	localBase,
	openLocalFile,
} from "../../../platform/files/localFiles.ts";
import { listLocalFiles } from "../../../platform/files/localFolders.ts";
import { setProcessingPixelBudget } from "../../../project/clips/videoInfo.ts";
import { currentToast } from "../../../ui/overlay/toasts.ts";
import { JobCancelledError } from "../../../ui/process/uiErrors.ts";
import { conversions, whenConverting } from "../../jobs/conversions.ts";
import { createVideoProject } from "../session/createVideoProject.ts";
import { EditorSession } from "../session/editorSession.ts";
import { prepareClipMedia } from "./clipMedia.ts";

const engine = new CompositorController(engineFiles);
let oldVideo: File;

beforeAll(async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	const made = "/data/old.mpg";
	await ffmpegService.runFfmpegCommand(
		`-f lavfi -i testsrc=d=2:s=320x180 -f lavfi -i sine=d=2 -c:v mpeg2video -c:a mp2 ${made}`.split(
			" ",
		),
	);
	// This File has no type, so mayBeVideo has only the ending of its name to go by.
	oldVideo = new File([await openLocalFile(made)], "holiday.mpg");
});

test("a video that only FFmpeg reads becomes one that plays", async () => {
	const { info, isImage } = await prepareClipMedia("old/", oldVideo, engine);
	expect(isImage).toBe(false);
	expect(info).toMatchObject({ realWidth: 320, videoType: "videoWithAudio" });
	expect(info.durationSec).toBeCloseTo(2, 1);
	// The conversion writes beside the stored file, is copied over it and then deleted; a leftover
	// would show in this list.
	expect(listLocalFiles("old/").join()).not.toContain("converted");
});

test("a video whose sound only FFmpeg reads is heard, and keeps its pictures", async () => {
	const made = "/data/disc.mkv";
	await ffmpegService.runFfmpegCommand(
		`-f lavfi -i testsrc=d=2:s=320x180 -f lavfi -i sine=d=2 -c:v libx264 -pix_fmt yuv420p -c:a ac3 ${made}`.split(
			" ",
		),
	);
	const picked = new File([await openLocalFile(made)], "disc.mkv");
	const { info, path } = await prepareClipMedia("disc/", picked, engine);
	expect(info.videoType).toBe("videoWithAudio");
	// The pictures went in as H.264 and must still be that, as convertSound asks for a conversion
	// that keeps them.
	const { codec } = await engine.compositorProbe(localBase + path);
	expect(codec).toBe("avc");

	// Whoever doesn't wait for that knows what is missing.
	const stop = conversions.running.listen(() =>
		conversions.running.value[0]?.cancel(),
	);
	// A cancelled conversion gives undefined, which convertSound turns into false: the clip stays
	// usable, only silent.
	const silent = await prepareClipMedia("silent/", picked, engine);
	stop();
	expect(silent.info.videoType).toBe("videoWithoutAudio");
	await expect
		.poll(() => currentToast.value?.text)
		.toContain("without its sound");
});

test("a file with nothing but sound is no video, whatever it is called", async () => {
	const made = "/data/song.mp4";
	await ffmpegService.runFfmpegCommand(
		`-f lavfi -i sine=d=1 -c:a ac3 ${made}`.split(" "),
	);
	const picked = new File([await openLocalFile(made)], "song.mp4");
	// By its name mayBeVideo would take it for a video, so what is inside has to decide.
	await expect(prepareClipMedia("song/", picked, engine)).rejects.toThrow(
		"isn't a video",
	);
});

test("converting can be cancelled, and what FFmpeg can't read is refused", async () => {
	const stop = conversions.running.listen(() =>
		conversions.running.value[0]?.cancel(),
	);
	// Without its pictures converted there is nothing to fall back on, so here cancelling ends in
	// an error, unlike with sound alone.
	await expect(prepareClipMedia("b/", oldVideo, engine)).rejects.toThrow(
		JobCancelledError,
	);
	// A listener left in place would cancel the conversions of the next test too.
	stop();
	const broken = new File(["no video at all"], "holiday.avi");
	await expect(prepareClipMedia("c/", broken, engine)).rejects.toThrow(
		"Please choose another",
	);
});

test("who leaves a film while a picked video is converted finds all that was picked", async () => {
	const folder = await createVideoProject(
		await makeVideo({ seconds: 1 }),
		engine,
	);
	const pick = async (session: EditorSession) => {
		const files = [oldVideo, await makeVideo({ seconds: 1 })];
		// Asked for before the clips are added, so that the start of the conversion can't be
		// missed.
		const isConverting = whenConverting();
		const adding = session.addMainClips(files, () => {});
		await isConverting;
		await session.close();
		return adding;
	};
	const clips = ({ project }: EditorSession) => project.value.videoClips.length;
	let session = await EditorSession.open(folder, engine);
	await pick(session);
	session = await EditorSession.open(folder, engine);
	// One clip from creating the project and two picked ones make 3, although the session was
	// closed before they were added.
	expect(clips(session)).toBe(3);

	// Back before it is done.
	const adding = pick(session);
	// Waits for the closing only, not for the clips. The listener is there in time because pick is
	// still making its second video.
	await new Promise((closed) =>
		session.closed.addEventListener("abort", closed),
	);
	session = await EditorSession.open(folder, engine);
	await adding;
	expect(clips(session)).toBe(5);
	// Both clips of one pick are a single undo step: 5 goes back to 3.
	await session.undo();
	expect(clips(session)).toBe(3);
	await session.close();
});
