import { createRoot, type Root } from "react-dom/client";
import { afterEach, beforeAll, beforeEach, expect, test } from "vitest";
import { cdp, page, userEvent } from "vitest/browser";
import { Fingers, type Point } from "../../../../test/touch.ts";
import { loadLocalFiles } from "../../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../../project/clips/videoInfo.ts";
import { RecordingEngine } from "../film/recordingEngine.testing.ts";
import { createVideoProject } from "../session/createVideoProject.ts";
import { EditorSession } from "../session/editorSession.ts";
import { item } from "../timeline/timelineFixtures.ts";
import { withMainTrack } from "../timeline/tracks/mainTrack.ts";
import "../../../ui/theme/theme.css";
import "../../../ui/theme/base.css";
import { EditorSessionContext } from "../useEditorSession.ts";
import { Timeline } from "./Timeline.tsx";

let session: EditorSession;
let root: Root;

beforeAll(async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	await page.viewport(390, 844);
});

/** A video of ten seconds, 50 pixels for each. */
beforeEach(async () => {
	const engine = new RecordingEngine();
	const folder = await createVideoProject(
		new File(["film"], "film.mp4"),
		engine,
	);
	session = await EditorSession.open(folder, engine);
	const host = document.body.appendChild(document.createElement("div"));
	root = createRoot(host);
	root.render(
		<EditorSessionContext value={session}>
			<Timeline />
		</EditorSessionContext>,
	);
	await expect.element(block("Video")).toBeVisible();
	await expect.poll(() => placeOf("Video").left).toBeCloseTo(195, 0);
});

afterEach(async () => {
	root.unmount();
	await session.close();
});

const block = (label: string) =>
	page.getByRole("button", { name: new RegExp(`^${label}, `) });

const needleClass = "[class*=playhead]";
const boxOf = (element: Element) => element.getBoundingClientRect();
const needle = () => boxOf(document.querySelector(needleClass) as Element);

const placeOf = (label: string) =>
	boxOf(block(label).element().parentElement as Element);

/** What the main track shows at this place of the view: red, green, blue and opacity. */
function paintedAt(x: number): readonly number[] {
	const canvas = document.querySelector("canvas") as HTMLCanvasElement;
	const { top } = boxOf(block("Video").element());
	const view = boxOf(canvas);
	const scale = canvas.width / view.width;
	const at = [(x - view.left) * scale, (top + 10 - view.top) * scale] as const;
	return [...(canvas.getContext("2d")?.getImageData(...at, 1, 1).data ?? [])];
}

const isPainted = (x: number) => paintedAt(x)[3] !== 0;
/** A held edge is as white as the text. */
const isEdge = (x: number) => paintedAt(x).every((part) => part === 255);

interface DevTools {
	send(method: string, args: object): Promise<unknown>;
}

const browser = () => cdp() as unknown as DevTools;

/** This page lies in a frame of the one that the browser shows, perhaps a smaller one. */
function onPage(x: number, y: number): { x: number; y: number } {
	const frame = window.frameElement?.getBoundingClientRect() ?? new DOMRect();
	const scale = frame.width / innerWidth || 1;
	return { x: frame.x + x * scale, y: frame.y + y * scale };
}

const fingers = new Fingers((method, { type, touchPoints }) =>
	browser().send(method, {
		type,
		touchPoints: touchPoints.map(({ id, x, y }) => ({ id, ...onPage(x, y) })),
	}),
);

const playhead = () => session.playback.playhead.value;

test("the timeline goes with the finger and shows the time under the playhead", async () => {
	const clip = () => placeOf("Video");
	await fingers.drag([
		[300, 60],
		[194, 60],
	]);
	// The finger scrolls from where it was no tap any more.
	const left = clip().left;
	expect(playhead()).toBeCloseTo((195 - left) / 50, 1);
	expect(playhead()).toBeGreaterThan(1.7);
	expect(needle().left).toBe(194);
	expect(session.engine.position.value).toBeCloseTo(playhead());

	// Pulled beyond its start it comes back.
	await fingers.drag([
		[100, 60],
		[380, 60],
	]);
	await expect.poll(() => clip().left).toBeCloseTo(195, 0);
	expect(playhead()).toBe(0);

	// A finger that takes it out of a preview leaves it where that came to.
	const { playback } = session;
	await playback.playPreviewRange(6, 3);
	await expect.poll(() => clip().left).toBeCloseTo(-105, 0);
	await fingers.drag([
		[200, 60],
		[260, 60],
	]);
	const chosen = playhead();
	expect(chosen).toBeGreaterThan(4);
	await playback.stopPreviewPlayback({ restorePlayhead: true });
	expect(playhead()).toBe(chosen);

	// Thrown it runs on; a busy machine makes a slow throw of it now and then.
	await expect
		.poll(async () => {
			await session.playback.seek(0);
			await browser().send("Input.synthesizeScrollGesture", {
				...onPage(300, 60),
				xDistance: -100,
				speed: 1000,
				gestureSourceType: "touch",
				preventFling: false,
			});
			let before: number;
			do {
				before = playhead();
				await new Promise((done) => setTimeout(done, 200));
			} while (playhead() !== before);
			return before;
		})
		.toBeGreaterThan(3);
});

test("the timeline ends where the playhead was put last, whoever else moved it", async () => {
	const { playback } = session;
	const clip = () => placeOf("Video");
	const rest = () => new Promise((done) => setTimeout(done, 400));
	await playback.seek(1);
	await expect.poll(() => clip().left).toBeCloseTo(145, 0);
	// It is still there when it has to go away and back.
	void playback.seek(1.8);
	void playback.seek(1);
	await rest();
	expect(clip().left).toBeCloseTo(145, 0);

	// A tap on the ruler holds it up on its way.
	void playback.seek(9);
	await expect.poll(() => clip().left).toBeLessThan(140);
	await fingers.tap(300, 10);
	await expect.poll(() => clip().left).toBeCloseTo(-255, 0);
	expect(playhead()).toBe(9);

	// Playing begins where a throw has come to.
	await playback.seek(0);
	await expect.poll(() => clip().left).toBeCloseTo(195, 0);
	await browser().send("Input.synthesizeScrollGesture", {
		...onPage(300, 60),
		xDistance: -100,
		speed: 1000,
		gestureSourceType: "touch",
		preventFling: false,
	});
	void playback.play();
	const began = playhead();
	await rest();
	expect(playhead()).toBe(began);
	expect(session.engine.position.value).toBe(began);
});

test("two fingers zoom around the time between them", async () => {
	await session.playback.seek(4);
	const clip = () => placeOf("Video");
	await expect.poll(() => clip().left).toBeCloseTo(-5, 0);
	const timeAt = (x: number) => (x - clip().left) / session.pixelsPerSecond;
	const before = timeAt(245);
	await fingers.drag(
		[
			[220, 60],
			[195, 60],
		],
		[
			[270, 60],
			[295, 60],
		],
	);
	await expect.poll(() => session.pixelsPerSecond).toBe(99);
	expect(timeAt(245)).toBeCloseTo(before, 0);
	expect(playhead()).toBeCloseTo(timeAt(195), 1);
});

test("an edge goes with the finger, shows the cut and is one undo step", async () => {
	const engine = session.engine as RecordingEngine;
	await session.playback.seek(9);
	await expect.poll(() => placeOf("Video").right).toBeCloseTo(245, 0);
	session.selectTimelineItem("clip_0");
	const end = page.getByRole("slider", { name: "End of the clip" });
	await expect.element(end).toBeVisible();
	const { x, y, width } = boxOf(end.element());
	const grip: Point = [x + width / 2, y + 20];
	await fingers.dragAfter(0, [[grip, [grip[0] - 100, grip[1]]]], async () => {
		// Its last picture, two seconds before the old end.
		await expect.poll(() => engine.position.value).toBeCloseTo(8, 1);
		const edge = [x - 101, x - 99, x - 86, x - 83];
		expect(edge.map(isEdge)).toEqual([false, true, true, false]);
	});
	expect(session.durationSec).toBeCloseTo(8, 1);
	await expect.poll(playhead).toBeCloseTo(8, 1);
	await expect.poll(() => boxOf(end.element()).x).toBeCloseTo(195, 0);

	// Longer again, the engine needs the new timeline to show it.
	const now = boxOf(end.element());
	const back: Point = [now.x + width / 2, now.y + 20];
	await fingers.dragAfter(0, [[back, [back[0] + 50, back[1]]]], async () => {
		await expect.poll(() => engine.position.value).toBeCloseTo(9, 1);
		expect(engine.edl.clips[0]?.trimEndSec).toBeGreaterThan(8.9);
		const longer = now.x + 50;
		expect([longer - 10, longer + 30].map(isPainted)).toEqual([true, false]);
		expect([longer - 10, longer + 10].map(isEdge)).toEqual([false, true]);
	});
	await expect.poll(() => engine.edl.clips[0]?.trimEndSec).toBeCloseTo(9, 1);

	await session.undo();
	await session.undo();
	expect(session.durationSec).toBe(10);
});

test("a text held by a finger moves, meets others, and scrolls at the side", async () => {
	const text = (id: string, startSec: number) =>
		item(id, startSec, 1, { overlayId: id, fps: 0 });
	await session.edit("texts", (project) => ({
		...project,
		textClips: [text("one", 0), text("two", 2.5)],
	}));
	const one = block("one");
	await expect.poll(() => placeOf("one").width).toBe(50);
	const { x, y } = boxOf(one.element());
	const start = (id: string) =>
		session.project.value.textClips.find(({ clipId }) => clipId === id)
			?.startSec;
	// 1.4 seconds and a little: its end meets the other's start.
	await fingers.dragAfter(450, [
		[
			[x + 20, y + 15],
			[x + 92, y + 15],
		],
	]);
	await expect.poll(() => start("one")).toBe(1.5);

	const now = boxOf(one.element());
	const grip: Point = [now.x + 20, now.y + 15];
	await fingers.dragAfter(450, [[grip, [385, grip[1]]]], () =>
		expect.poll(playhead).toBeGreaterThan(1),
	);
	expect(start("one")).toBeGreaterThan(4.5);
	expect(start("two")).toBe(2.5);
});

test("a caption held by a finger moves alone, and shows where it goes", async () => {
	const cue = (overlayId: string, offsetStartSec: number) => ({
		overlayId,
		offsetStartSec,
		offsetEndSec: offsetStartSec + 1,
		text: overlayId,
	});
	const captionCues = [cue("one", 0), cue("two", 2)];
	await session.edit("captions", (project) => ({
		...project,
		textClips: [item("captions", 0, 3, { captionCues, fps: 0 })],
	}));
	const two = page.getByText("two", { exact: true });
	await expect.poll(() => boxOf(two.element()).left).toBeCloseTo(295, 0);
	const { x, y } = boxOf(two.element());
	await fingers.dragAfter(450, [
		[
			[x + 20, y + 10],
			[x - 30, y + 10],
		],
	]);
	const starts = () =>
		session.project.value.textClips[0]?.captionCues?.map(
			(cue) => cue.offsetStartSec,
		);
	await expect.poll(starts).toEqual([0, 1]);
	await expect.poll(() => boxOf(two.element()).left).toBeCloseTo(245, 0);
	await session.undo();
	await expect.poll(() => boxOf(two.element()).left).toBeCloseTo(295, 0);
});

test("keys reach what is out of sight, and nothing holds back what they move", async () => {
	await session.edit("texts", (project) => ({
		...project,
		textClips: [
			item("one", 0, 1, { overlayId: "one", fps: 0 }),
			item("two", 1, 1, { overlayId: "two", fps: 0 }),
			item("far", 9, 1, { overlayId: "far", fps: 0 }),
		],
	}));
	await expect.poll(() => placeOf("far").left).toBeGreaterThan(390);
	await userEvent.keyboard("{Tab}");
	const focus = (label: string) =>
		(block(label).element() as HTMLElement).focus();
	focus("far");
	await expect.poll(() => placeOf("far").left).toBeLessThan(200);
	expect(playhead()).toBe(0);
	// The needle stays at its moment, where "one" begins.
	const fromNeedle = () => placeOf("one").left - needle().left;
	await expect.poll(fromNeedle).toBeCloseTo(1, 0);
	focus("one");
	await expect.poll(() => placeOf("one").left).toBeCloseTo(195, 0);
	await expect.poll(() => needle().left).toBe(194);

	const one = () => session.project.value.textClips[0];
	await userEvent.keyboard("{Shift>}{ArrowRight}{/Shift}");
	expect(one()?.startSec).toBeCloseTo(0.1);
	await userEvent.keyboard("{Shift>}{ArrowLeft}{/Shift}");
	session.selectTimelineItem("one");
	const end = page.getByRole("slider", { name: "End of the clip" });
	await expect.element(end).toBeVisible();
	(end.element() as HTMLElement).focus();
	await userEvent.keyboard("{ArrowLeft}");
	expect(one()?.durationSec).toBeCloseTo(0.9);
});

test("a tap beside all tracks lets go of the selected clip", async () => {
	session.selectTimelineItem(session.project.value.videoClips[0]?.clipId);
	const timeline = page.getByRole("region", { name: "Timeline" }).element();
	await fingers.tap(300, boxOf(timeline).bottom - 4);
	await expect.poll(() => session.selectedId.value).toBeUndefined();
});

test("a tap beside the selected clip reaches the neighbour under its handle", async () => {
	await session.playback.seek(1);
	await session.splitAtPlayhead();
	await session.playback.seek(1.8);
	await session.splitAtPlayhead();
	const [first, second, third] = session.project.value.videoClips;
	session.selectTimelineItem(first?.clipId);
	const end = page.getByRole("slider", { name: "End of the clip" });
	await expect.element(end).toBeVisible();
	await expect.poll(() => boxOf(end.element()).x).toBeCloseTo(195, 0);
	const { x, y } = boxOf(end.element());
	await fingers.tap(x + 8, y + 20);
	await expect.poll(() => session.selectedId.value).toBe(second?.clipId);
	// The playhead goes along.
	await expect.poll(playhead).toBe(1);

	// So does the selection with the playhead, also to the film's very end.
	await session.deleteTimelineItem(third?.clipId ?? "");
	session.selectTimelineItem(first?.clipId);
	await fingers.drag([
		[300, 60],
		[100, 60],
	]);
	await expect.poll(() => session.selectedId.value).toBe(second?.clipId);
});

test("a clip of one picture can be tapped, also between two transitions", async () => {
	const fade = { shaderPath: "fade.glsl", durationSec: 1, uniforms: {} };
	const show = (transition?: typeof fade) =>
		session.edit(undefined, (project) =>
			withMainTrack(project, [
				item("before", 0, 2, { transition }),
				item("one", 2, 1 / 30, { transition }),
				item("after", 3, 2),
			]),
		);
	const tapped = async (beside: number) => {
		session.selectTimelineItem(undefined);
		await session.playback.seek(1);
		await expect.poll(() => placeOf("before").left).toBeCloseTo(145, 0);
		const { left, top } = placeOf("one");
		await fingers.tap(left + beside, top + 25);
		await expect.poll(() => session.selectedId.value).toBeDefined();
		return session.selectedId.value;
	};
	await show();
	for (const [beside, id] of [
		[-40, "before"],
		[-10, "one"],
		[10, "one"],
		[40, "after"],
	] as const)
		expect(await tapped(beside)).toBe(id);

	await show(fade);
	const into = page.getByRole("button", { name: "Transition, 0.03 s" });
	await expect.element(into).toBeVisible();
	expect(await tapped(0)).toBe("one");
	expect(boxOf(into.element()).left).toBeLessThan(placeOf("one").left - 30);
});
