/*
 * Takes filled templates through their life in a browser: picks are stored, `beginTemplateApply`
 * makes a project folder, and `open` puts a session and a `TemplateApply` on it. The tests then
 * mix fills with edits, undo and reopening, and compare the film, the record and the project's
 * config. They share one recording engine, whose `probed` values set how long a picked file seems
 * to be, so a test that changes them has to put them back.
 */
import { beforeAll, expect, test } from "vitest";
import { makeVideo } from "../../../engine/media/testVideo.ts";
import { readTemplateProject } from "../../../protocol/templates/templateProject.ts";
import type { TemplateModel } from "../../../protocol/templates/templates.ts";
import { resumeJobs } from "../../editor/video/clipJobs/resumeJobs.ts";
import { RecordingEngine } from "../../editor/video/film/recordingEngine.testing.ts";
import { EditorSession } from "../../editor/video/session/editorSession.ts";
import {
	listLocalFiles,
	loadLocalFiles,
} from "../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../project/clips/videoInfo.ts";
import { readProjectConfig } from "../../project/folders/projectFolders.ts";
import { changeItem } from "../../project/projectDocument.ts";
import { aiPlacesOf } from "./aiPlaces.ts";
import { applyFolder } from "./applyRecord.ts";
import { beginTemplateApply } from "./beginTemplateApply.ts";
import { drawStyles } from "./drawStyles.ts";
import { storePick } from "./filledFilm.ts";
import { TemplateApply } from "./templateApply.ts";

const words = "packages/gui_editor_video/assets/lottie_texts/hello.json";
const slotInfo = { isReplaceable: true };
/**
 * Two places in a row, then a text over the first. The ids have gaps on purpose of the checks
 * below: the film made of this numbers its clips anew.
 */
const snapshot = readTemplateProject(
	{
		canvasWidth: 1080,
		canvasHeight: 1920,
		videoClips: [
			{ clipId: "clip_4", durationSec: 2, speedFactor: 1.5, slotInfo },
			{ clipId: "clip_9", durationSec: 1, slotInfo },
		],
		textClips: [{ clipId: "clip_2", durationSec: 2, overlayId: "overlay_1" }],
		lottieConfigs: [
			{
				overlayId: "overlay_1",
				lottieAssetPath: words,
				text: "Summer",
				isReplaceable: true,
			},
		],
		overlays: [
			{
				id: "overlay_1",
				positionDx: 0.1,
				positionDy: 0.1,
				sizeW: 0.8,
				sizeH: 0.2,
				rotation: 0,
				startSec: 0,
				endSec: 2,
			},
		],
	},
	"tid",
);
const template = {
	id: "tid",
	name: "Summer",
	thumbnailR2Url: null,
	authorUserId: "ann",
	snapshot,
} as TemplateModel;

/**
 * Holds nothing but its own name as content; what the engine reports stands in for measuring it.
 */
const film = (name: string) => new File([name], `${name}.mov`);

const engine = new RecordingEngine();

/**
 * Each name has its own folder, so picks of one test don't overwrite each other.
 */
const stored = (name: string) =>
	storePick(`cache/picked/1/${name}/`, film(name), engine);

beforeAll(async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
});

const open = async (folder: string) => {
	const session = await EditorSession.open(folder, engine);
	return { session, apply: await TemplateApply.open(session) };
};

test("a filled template is a film whose places can be changed, also after it was closed", async () => {
	const picks = new Map([
		["clip_4", await stored("a")],
		["clip_9", await stored("b")],
	]);
	// The id is there at once, the folder is complete only when `made` resolves.
	const { applyId, made } = beginTemplateApply(template, picks, engine);
	await made;
	const folder = applyFolder(applyId);
	const { session, apply } = await open(folder);
	const clips = () => session.project.value.videoClips;
	// `clip_4` has become `clip_0` and `clip_9` `clip_1`. Below, `fill` takes the template's ids
	// while edits and deletions take the film's.
	expect(clips()).toMatchObject([
		{ clipId: "clip_0", durationSec: 2, speedFactor: 1.5, activeVersion: 0 },
		{ clipId: "clip_1", startSec: 2, durationSec: 1, activeVersion: 0 },
	]);
	// Making the film is no step that undo could take back.
	expect(session.canUndo.value).toBe(false);

	// Tools change the film alone; filling makes it anew, and keeps what they did.
	await session.edit("volume", (project) =>
		changeItem(project, "clip_0", (item) => ({
			...item,
			audioVolume: 20,
			trimStartSec: 3,
		})),
	);
	await session.edit("words", (project) =>
		changeItem(project, "clip_2", (item) => ({
			...item,
			customText: "Winter",
		})),
	);
	// Only the second clip's version goes up; the first keeps its volume and trim although the
	// film is made anew.
	await apply.fill("clip_9", film("c"));
	const asLeft = {
		textClips: [{ customText: "Winter" }],
		videoClips: [{ audioVolume: 20, trimStartSec: 3 }, { activeVersion: 1 }],
	};
	expect(session.project.value).toMatchObject(asLeft);
	await apply.close();

	const again = await open(folder);
	const { slots } = again.apply.record.value;
	// The record took these from the edited film: a volume of 20 is stored as 20 / 100.
	expect(slots).toMatchObject([
		{ pickedAsset: { volume: 0.2, trimStartSec: 3 } },
		{ pickedAsset: { assetId: expect.stringMatching(/^c\.mov/) } },
	]);
	expect(again.session.project.value).toMatchObject(asLeft);
	await again.session.deleteTimelineItem("clip_2");
	await again.apply.fill("clip_4", film("d"));
	expect(again.session.project.value.textClips).toEqual([]);
	// What undo brings back holds for the next change.
	await again.session.undo();
	// The first undo took back the fill of `clip_4`, this one the deletion of the text. The next
	// fill has to start from that film, with the text in it and the first clip at version 0.
	await again.session.undo();
	await again.apply.fill("clip_9", film("e"));
	expect(again.session.project.value).toMatchObject({
		textClips: [{ customText: "Winter" }],
		videoClips: [{ activeVersion: 0 }, { activeVersion: 2 }],
	});

	// Converting a pick takes a while: the user edits, and has a tool open when it arrives.
	const probe = engine.compositorProbe;
	// Hooks into the middle of a fill. It puts the real probe back first, so the edit runs once
	// and later picks are measured as usual.
	engine.compositorProbe = async () => {
		engine.compositorProbe = probe;
		await again.session.edit("words", (project) =>
			changeItem(project, "clip_2", (item) => ({
				...item,
				customText: "Fall",
			})),
		);
		// The trial is still open when the fill ends; dropping it afterwards must lose neither the
		// new clip nor the words.
		again.session.beginTrial();
		return probe.call(engine);
	};
	await again.apply.fill("clip_9", film("old"));
	await again.session.dropTrial();
	expect(again.session.project.value).toMatchObject({
		textClips: [{ customText: "Fall" }],
		videoClips: [{}, { activeVersion: 3 }],
	});

	// Half a second can't fill a place of one second. The refused fill leaves the clip at version
	// 3.
	engine.probed = { ...engine.probed, duration: 0.5 };
	await expect(again.apply.fill("clip_9", film("short"))).rejects.toThrow(
		"shorter than 1 seconds",
	);
	engine.probed = { ...engine.probed, duration: 10 };
	expect(again.session.project.value.videoClips[1]?.activeVersion).toBe(3);

	expect(await readProjectConfig(folder)).toMatchObject({
		templateApply: true,
	});
	// The record can still be written after this, and closing follows; the config is read last to
	// show that neither sets `templateApply` again.
	await again.apply.becomeFilm();
	// What its record tells of it from then on makes no template of it again.
	await again.apply.noteAiJob("clip_4", "job");
	await again.apply.close();
	const config = await readProjectConfig(folder);
	expect(config).toMatchObject({ name: "Summer" });
	expect(config?.templateApply).toBeFalsy();
});

test("what undo takes out of a place over the film stays out, and redo puts it back", async () => {
	const box = { positionDx: 0, positionDy: 0, sizeW: 1, sizeH: 1, rotation: 0 };
	const over = readTemplateProject(
		{
			...snapshot,
			videoOverlayClips: [
				{
					clipId: "over",
					durationSec: 1,
					overlayId: "box",
					isVideoOverlay: true,
					slotInfo,
				},
			],
			overlays: [
				...snapshot.overlays,
				{ ...box, id: "box", startSec: 0, endSec: 1 },
			],
		},
		"tid",
	);
	const picks = new Map([
		["clip_4", await stored("a")],
		["clip_9", await stored("b")],
	]);
	const { applyId, made } = beginTemplateApply(
		{ ...template, snapshot: over },
		picks,
		engine,
	);
	await made;
	const { session, apply } = await open(applyFolder(applyId));
	const overlaid = () => session.project.value.videoOverlayClips.length;
	// A place over the film may be empty, so it needs no pick at the start.
	await apply.fill("over", film("c"));
	expect(overlaid()).toBe(1);
	await session.undo();
	// Filling another place makes the whole film anew, which would bring the overlay back if the
	// record still held its pick.
	await apply.fill("clip_4", film("d"));
	expect(overlaid()).toBe(0);
	await session.undo();
	await apply.fill("over", film("e"));
	await session.undo();
	await session.redo();
	// Same check the other way round: after undo and redo the overlay is in the film, and the next
	// fill has to keep it.
	await apply.fill("clip_4", film("f"));
	expect(overlaid()).toBe(1);
	await apply.close();
});

test("what is drawn in a template's style is drawn by whoever comes back, too", async () => {
	const styled = readTemplateProject(
		{
			...snapshot,
			videoClips: snapshot.videoClips.map((clip) => ({
				...clip,
				lastAiEditPrompt: "Pencil",
			})),
		},
		"tid",
	);
	// A real video with a moving square, unlike the files above. Its 3 seconds match what the
	// first place uses, 2 seconds at speed 1.5, and `probed` is set to the same length.
	const picked = await makeVideo({
		seconds: 3,
		fps: 15,
		draw(context, timeSec) {
			context.fillRect(40 * timeSec, 40, 90, 90);
		},
	});
	const pick = (name: string) =>
		storePick(`cache/picked/2/${name}/`, picked, engine);
	engine.probed = { ...engine.probed, duration: 3 };
	const { applyId, made } = beginTemplateApply(
		{ ...template, snapshot: styled },
		new Map([
			["clip_4", await pick("a")],
			["clip_9", await pick("b")],
		]),
		engine,
		await aiPlacesOf(styled),
	);
	await made;
	const folder = applyFolder(applyId);
	const left = await open(folder);
	await drawStyles(left.apply);
	// Leaves without waiting for the drawn clips to show up in the film; the second session has to
	// end up with them.
	await left.apply.close();

	const { session, apply } = await open(folder);
	await resumeJobs(session);
	await drawStyles(apply);
	const drawn = () =>
		session.project.value.videoClips.map((clip) => clip.lastAiEditPrompt);
	// Polled, as the drawn clips may arrive after `drawStyles` has returned.
	await expect.poll(drawn).toEqual(["Pencil", "Pencil"]);
	await apply.close();
	engine.probed = { ...engine.probed, duration: 10 };
});

test("a template without sound takes clips without theirs", async () => {
	const picks = new Map([
		["clip_4", await stored("a")],
		["clip_9", await stored("b")],
	]);
	const silent = { ...template, snapshot: { ...snapshot, isMuted: true } };
	const { applyId, made } = beginTemplateApply(silent, picks, engine);
	await made;
	const { session, apply } = await open(applyFolder(applyId));
	const volumes = session.project.value.videoClips.map(
		({ audioVolume }) => audioVolume,
	);
	// The snapshot's `isMuted` reaches each clip as a volume of 0.
	expect(volumes).toEqual([0, 0]);
	await apply.close();
});

test("what can't be filled leaves nothing", async () => {
	const before = listLocalFiles("projects/");
	// `clip_9` gets no pick, so making the film fails. Picks are stored under `cache/`, which
	// keeps them out of the compared listing of `projects/`.
	const picks = new Map([["clip_4", await stored("a")]]);
	const { made } = beginTemplateApply(template, picks, engine);
	await expect(made).rejects.toThrow(/missingSlotFill/);
	expect(listLocalFiles("projects/")).toEqual(before);
});
