/*
 * Checks in a real browser that covers show a project as it was last left. Films are drawn in code
 * with known colours or stripes, edited through an EditorSession, and their covers are read back
 * as rows of colours. The tests rely on makeCover doing nothing while coverOf still finds a cover:
 * a changed picture thus proves that the old one no longer counted. They share one engine, which
 * must be ready before the first project is made.
 */
import { beforeAll, expect, test } from "vitest";
import { makeVideo } from "../../../engine/media/testVideo.ts";
import {
	contentOf,
	noteFaces,
	storeFaces,
} from "../../editor/video/faces/knownFaces.ts";
import { createVideoProject } from "../../editor/video/session/createVideoProject.ts";
import { EditorSession } from "../../editor/video/session/editorSession.ts";
import { withFormat } from "../../editor/video/timeline/edits/canvasFormat.ts";
import type { CompositorController } from "../../native/compositorController.ts";
import {
	activeCompositorEngine,
	setActiveCompositorEngine,
} from "../../native/compositorEngine.ts";
import {
	loadLocalFiles,
	openLocalFile,
} from "../../platform/files/localFiles.ts";
import { startGates } from "../../platform/startGates.ts";
import { clipVideoPath } from "../../project/clips/clipFiles.ts";
import { noteChange } from "../../project/history/notedChanges.ts";
import { ProjectStateManager } from "../../project/history/projectStateManager.ts";
import type {
	ProjectDocument,
	ProjectState,
} from "../../project/projectDocument.ts";
import {
	newTimelineItem,
	type TimelineItem,
} from "../../project/timelineItem.ts";
import { coverOf, makeCover } from "./covers.ts";
import { type ProjectItem, readProjectItem } from "./projectItem.ts";

let engine: CompositorController;

beforeAll(async () => {
	await loadLocalFiles();
	setActiveCompositorEngine();
	// makeCover waits for this gate before it asks for the active engine, which must therefore be
	// set first.
	await startGates.engine.runWithTimeout(() => {});
	engine = activeCompositorEngine() as CompositorController;
	await engine.initialize();
});

async function projectOf(film: File): Promise<ProjectItem> {
	const folder = await createVideoProject(film, engine);
	// The zeros don't matter here: for a videoEdit item without shown or isNoted, coverOf goes by
	// the folder alone.
	return { folder, kind: "videoEdit", created: 0, bytes: 0, edited: 0 };
}

async function edited(
	{ folder }: ProjectItem,
	edit: (session: EditorSession) => Promise<unknown>,
): Promise<void> {
	const session = await EditorSession.open(folder, engine);
	await edit(session);
	// makeCover waits until the project is free, so the session is closed before a cover is
	// wanted.
	await session.close();
}

/** The cover as a row of so many colours, once it is made. */
async function colorsOf(project: ProjectItem, count: number) {
	// A failure in here is only logged; it surfaces below, where no cover is found to open.
	await makeCover(project);
	const picture = await createImageBitmap(
		await openLocalFile(coverOf(project) as string),
	);
	const canvas = new OffscreenCanvas(count, 1);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	// Squeezes the whole picture into one row, so that each pixel stands for an upright slice of
	// it.
	context.drawImage(picture, 0, 0, count, 1);
	const { data } = context.getImageData(0, 0, count, 1);
	// Pixels have four bytes, of which alpha is dropped: the colour at 2 is bytes 8 to 10.
	const colors = Array.from({ length: count }, (_, at) => [
		...data.subarray(4 * at, 4 * at + 3),
	]);
	return { colors, ratio: picture.width / picture.height };
}

/**
 * Applies the change to every clip in videoClips, and leaves the given state untouched.
 */
const changeFirst =
	(change: Partial<TimelineItem>) =>
	(project: ProjectState): ProjectState => ({
		...project,
		videoClips: project.videoClips.map((clip) => ({ ...clip, ...change })),
	});

const assets = "packages/gui_editor_video/assets";

test("a project's cover is its film's first picture, as it was left", async () => {
	const project = await projectOf(
		await makeVideo({
			seconds: 1,
			// Only the picture at time 0 is red and blue. Later ones are white, so a cover taken
			// too late would read as grey.
			draw: (context, timeSec) => {
				context.fillStyle = timeSec ? "#fff" : "#f00";
				context.fillRect(0, 0, 160, 180);
				context.fillStyle = timeSec ? "#fff" : "#00f";
				context.fillRect(160, 0, 160, 180);
			},
		}),
	);
	const look = async () => {
		const { colors, ratio } = await colorsOf(project, 4);
		// Channels less than 40 apart count as grey, which leaves room for compression: 250, 10, 5
		// spans 245 and has more red than blue, so it is red.
		const names = colors.map(([red = 0, green = 0, blue = 0]) => {
			const range = Math.max(red, green, blue) - Math.min(red, green, blue);
			return range < 40 ? "grey" : red > blue ? "red" : "blue";
		});
		return `${names.join(" ")} ${ratio.toFixed(2)}`;
	};
	expect(await look()).toBe("red red blue blue 1.78");

	// The edits build on each other in one project: the square format of the second stays, so the
	// later ratios are 1.00 too. Cropping away the left half leaves only blue, and the filter then
	// turns that grey.
	const edits: [(project: ProjectState) => ProjectState, string][] = [
		// It comes in from nothing.
		[
			changeFirst({
				animationStartFilePath: `${assets}/animations/glsl/fade.glsl`,
				animationStartDurationSec: 0.5,
			}),
			"red red blue blue 1.78",
		],
		[(project) => withFormat(project, "oneOne"), "red red blue blue 1.00"],
		[
			(project) =>
				changeFirst({
					canvasTransform: {
						...(project.videoClips[0] as TimelineItem).canvasTransform,
						cropLeft: 0.5,
					},
				})(project),
			"blue blue blue blue 1.00",
		],
		[
			(project) => ({
				...project,
				filterClips: [
					newTimelineItem({
						clipId: "filter_0",
						label: "Mono",
						startSec: 0,
						durationSec: 1,
						fps: 0,
						effectFilePath: "packages/gui_editor/assets/filters/mono.cube",
					}),
				],
			}),
			"grey grey grey grey 1.00",
		],
	];
	for (const [edit, expected] of edits) {
		await edited(project, (session) => session.edit("look", edit));
		// The old cover must be gone before a new one is made, or makeCover would keep it.
		expect(coverOf(project)).toBeUndefined();
		expect(await look()).toBe(expected);
	}
});

const makeStripes = () =>
	makeVideo({
		seconds: 1,
		bitrate: 3_000_000,
		draw: (context) => {
			for (let x = 0; x < 320; x += 10) {
				// Stripes 10 pixels wide: x = 0 is black, 10 white, 20 black again.
				context.fillStyle = x % 20 ? "#fff" : "#000";
				context.fillRect(x, 0, 10, 180);
			}
		},
	});

/** Which halves of the film's picture still show their stripes. */
async function sharpHalves(project: ProjectItem): Promise<boolean[]> {
	const { colors } = await colorsOf(project, 320);
	// Leaves out 20 columns at the edges and on both sides of the middle, at 160, where blurred
	// and sharp parts run into each other.
	return [colors.slice(20, 140), colors.slice(180, 300)].map((half) => {
		// One channel is enough for black and white. Sharp stripes span nearly 255, while a strong
		// blur brings them close together.
		const reds = half.map(([red = 0]) => red);
		return Math.max(...reds) - Math.min(...reds) > 150;
	});
}

/**
 * Centre and size as shares of the picture: 0.25 with a width of 0.5 spans 0 to 0.5, the left
 * half.
 */
const left = { cx: 0.25, cy: 0.5, w: 0.5, h: 1 };
const faceBlurConfig = {
	blurRadius: 100,
	targetFaces: [{ ...left, time: 0 }],
};

test("nobody is seen on a cover whose face is blurred, found or not", async () => {
	const project = await projectOf(await makeStripes());
	expect(await sharpHalves(project)).toEqual([true, true]);
	await edited(project, async (session) => {
		// Not awaited yet, so that the poll can look while the blur is still being applied.
		const blurred = session.applyFaceBlur("clip_0", faceBlurConfig);
		await expect.poll(() => coverOf(project)).toBeUndefined();
		await blurred;
	});
	// No faces are stored yet, so the whole picture is blurred, not just the half that was marked.
	expect(await sharpHalves(project)).toEqual([false, false]);

	const content = contentOf(clipVideoPath("clip_0", 0, project.folder));
	// The times 0 and 2 enclose the film, which lasts one second.
	const places = [0, 2].map(
		(time) => [time, left.cx, left.cy, left.w, left.h] as const,
	);
	noteFaces(content, {
		spans: [[-1, 3]],
		trails: [{ places, seenSec: [0, 2] }],
	});
	await storeFaces(content, project.folder);
	// Now only the half with the face is blurred. This also shows that storing the faces retired
	// the wholly blurred cover.
	expect(await sharpHalves(project)).toEqual([false, true]);
});

test("a browser that ends right after an edit leaves neither an old cover nor an old length", async () => {
	const { folder } = await projectOf(await makeStripes());
	await edited({ folder } as ProjectItem, (session) => session.save());
	// Reads the item anew each time, since its length and whether it is noted change on the way.
	const found = async () => (await readProjectItem(folder)) as ProjectItem;
	expect(await sharpHalves(await found())).toEqual([true, true]);
	expect((await found()).seconds).toBe(1);

	const history = new ProjectStateManager(folder);
	await history.loadProjectState();
	await history.close();
	const stored = history.currentProjectSnapshot as ProjectDocument;
	const blurredHalf = changeFirst({ faceBlurConfig, durationSec: 0.5 });
	const step = { ...stored, ...blurredHalf(stored) };
	// Notes the next version without a session that would save it, as if the browser had ended
	// right then.
	await noteChange(folder, history.history.version + 1, { step });
	expect(coverOf(await found())).toBeUndefined();
	await makeCover(await found());
	// coverOf gives nothing while the item is noted, so this waits until it no longer is and the
	// cover exists.
	await expect.poll(async () => coverOf(await found())).toBeDefined();
	expect(await sharpHalves(await found())).toEqual([false, false]);
	expect((await found()).seconds).toBe(0.5);
});
