/*
 * Proves that one broken JSON file can't keep a filled film from being listed, opened, drawn,
 * changed or closed. One whole film is made first; each round then copies it, damages one of the
 * copy's files by chance, and checks what is left against the steps remembered from the whole one.
 * The chance comes from the round's number, so a failing round names the choices that led to it.
 * Copies are needed because opening and editing write to the folder, and the whole film has to
 * stay as it was for the next round.
 */
import { beforeAll, expect, test } from "vitest";
import { steadyViews } from "../../../engine/steady/steadyViews.ts";
import { readTemplateProject } from "../../../protocol/templates/templateProject.ts";
import type { TemplateModel } from "../../../protocol/templates/templates.ts";
import { pendingJobs } from "../../editor/video/clipJobs/pendingJobs.ts";
import { facesFolder } from "../../editor/video/faces/facesFolder.ts";
import { RecordingEngine } from "../../editor/video/film/recordingEngine.testing.ts";
import { EditorSession } from "../../editor/video/session/editorSession.ts";
import { buildCompositorStack } from "../../editor/video/sync/buildCompositorStack.ts";
import { buildEditDecisionList } from "../../editor/video/sync/buildEditDecisionList.ts";
import { ItemFiles } from "../../editor/video/sync/itemFiles.ts";
import { readProjectItem } from "../../home/projects/projectItem.ts";
import {
	copyLocalFile,
	listLocalFiles,
	loadLocalFiles,
	localContentOf,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { clipVideoPath } from "../../project/clips/clipFiles.ts";
import { setProcessingPixelBudget } from "../../project/clips/videoInfo.ts";
import {
	deleteProjectFolder,
	newProjectFolder,
} from "../../project/folders/projectFolders.ts";
import { projectStateFilePath } from "../../project/history/projectStateManager.ts";
import {
	changeItem,
	type ProjectDocument,
} from "../../project/projectDocument.ts";
import { projectDocumentEquals } from "../../project/projectEquality.ts";
import { applyFolder } from "./applyRecord.ts";
import { beginTemplateApply } from "./beginTemplateApply.ts";
import { storePick } from "./filledFilm.ts";
import { LostTemplateError, TemplateApply } from "./templateApply.ts";

/** More of them find more: `VITE_FILMS=2000 npx vitest run damagedFiles`. */
const films = Number(import.meta.env.VITE_FILMS ?? 30);

const slotInfo = { isReplaceable: true };
const words = "packages/gui_editor_video/assets/lottie_texts/hello.json";
const place = { positionDx: 0.1, positionDy: 0.1, sizeW: 0.8, sizeH: 0.2 };
/**
 * Text clip, words and overlay belong together by "overlay_1". Two replaceable clips and one
 * replaceable text are what the test later expects to find again as two slots and one text slot.
 */
const template = {
	id: "tid",
	name: "Summer",
	thumbnailR2Url: null,
	authorUserId: "ann",
	snapshot: readTemplateProject(
		{
			canvasWidth: 1080,
			canvasHeight: 1920,
			videoClips: [
				{ clipId: "clip_4", durationSec: 2, slotInfo },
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
				{ id: "overlay_1", ...place, rotation: 0, startSec: 0, endSec: 2 },
			],
		},
		"tid",
	),
} as TemplateModel;

/**
 * Shared by all rounds: its edl and tracks have to be compared while the film of that round is the
 * one last opened.
 */
const engine = new RecordingEngine();

beforeAll(async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
});

/** Random whole numbers below another one, which a seed always gives in the same order. */
function randomNumbers(seed: number): (below: number) => number {
	// The seed must not be 0 or a multiple of 2147483647, or every number would be 0. Products
	// stay near 1e14, which a double still holds exactly. Seed 7919 gives 382258049 first, so
	// `random(3)` is 2.
	let state = seed;
	return (below) => {
		state = (state * 48271) % 2147483647;
		return state % below;
	};
}

/** A film with all kinds of files that the app writes about it. */
async function makeFilm(): Promise<{
	folder: string;
	steps: readonly ProjectDocument[];
}> {
	const picked = new File(["film"], "film.mov");
	// Picks go by the template's clip ids; the film's own clips are clip_0 and clip_1, which the
	// edits below use.
	const picks = new Map([
		["clip_4", await storePick("cache/picked/1/", picked, engine)],
		["clip_9", await storePick("cache/picked/2/", picked, engine)],
	]);
	const { applyId, made } = beginTemplateApply(template, picks, engine);
	await made;
	const folder = applyFolder(applyId);
	const session = await EditorSession.open(folder, engine);
	const face = { time: 0.5, cx: 0.5, cy: 0.5, w: 0.2, h: 0.2 };
	const faceBlurConfig = { blurRadius: 50, targetFaces: [face] };
	// Without this blur the check for hidden faces would have nothing to look at in clip_0.
	await session.edit("faces", (project) =>
		changeItem(project, "clip_0", (item) => ({ ...item, faceBlurConfig })),
	);
	for (const audioVolume of [10, 20, 30, 40])
		await session.edit("volume", (project) =>
			changeItem(project, "clip_1", (item) => ({ ...item, audioVolume })),
		);
	await session.undo();
	// Read before the session closes: these are the measure for every damaged copy.
	const steps = session.steps.snapshots;
	await session.close();

	const write = (name: string, content: unknown) =>
		writeLocalFile(folder + name, JSON.stringify(content));
	const move = { a: 1, b: 0, x: 0.01, y: 0 };
	await write("proc/clips/clip_0/0/steady.json", {
		...{ aspect: 1.8, strength: 50 },
		times: [0, 0.1, 0.2],
		moves: [move, move, move],
	});
	// One job with settings to repeat and one without, so that damage can hit either form.
	await write("pending_clip_jobs.json", [
		{ clipIds: ["clip_0"], tool: "stabilize", again: { strength: 50 } },
		{ clipIds: ["clip_1"], tool: "deNoise" },
	]);
	return { folder, steps };
}

/** Another one of the same, whose faces nobody has read yet. */
async function copyFilm(from: string): Promise<string> {
	const folder = newProjectFolder();
	const video = clipVideoPath("clip_0", 0, folder);
	for (const path of listLocalFiles(from))
		await copyLocalFile(path, folder + path.slice(from.length));
	// Has to come before the trails are written: their file is named after what `localContentOf`
	// tells of this video.
	await writeLocalFile(video, "film");
	const trail = { places: [[0, 0.5, 0.5, 0.2, 0.2]], seenSec: [0, 1] };
	await writeLocalFile(
		`${facesFolder(folder)}${localContentOf(video)}.json`,
		JSON.stringify({
			spans: [[0, 10.5]],
			trails: [trail, { ...trail, after: [0] }],
		}),
	);
	return folder;
}

/** Cut short, empty, a flipped bit, or a field of another type. */
function damage(text: string, random: (below: number) => number): BlobPart {
	const bytes = new TextEncoder().encode(text);
	const kind = random(8);
	if (!kind) return "";
	// Of eight kinds, 0 empties the text, 1 and 2 cut it short, 3 and 4 flip a bit, and 5 to 7
	// swap a field. The cut may also fall at 0 and leave nothing.
	if (kind < 3) return bytes.slice(0, random(bytes.length));
	if (kind < 5) {
		const at = random(bytes.length);
		// Only the lower seven bits are touched, so an ASCII character stays one: "{" (0x7B)
		// becomes "z" (0x7A) when bit 0 flips.
		bytes[at] = (bytes[at] as number) ^ (1 << random(7));
		return bytes;
	}
	const others = [null, "x", 7, 0.5, -1, true, [], {}, [null], ["x"], [{}]];
	const stored = JSON.parse(text);
	let inside = stored;
	for (;;) {
		const keys = Object.keys(inside);
		const key = keys[random(keys.length)] as string;
		const field = inside[key];
		// Empty objects and arrays count as plain fields: going into one would leave no key to
		// choose from. Where there is something inside, four times in five the walk goes deeper.
		const isDeep = typeof field === "object" && field && Object.keys(field)[0];
		if (isDeep && random(5)) inside = field;
		else {
			inside[key] = others[random(others.length)];
			// Keeps the indentation that `stepsIn` looks for, so that untouched steps still match
			// letter by letter.
			return JSON.stringify(stored, null, 2);
		}
	}
}

const textOf = async (path: string) => (await openLocalFile(path)).text();

/** The undo steps of a film, as they stand in its file. */
const stepsIn = (history: string) =>
	history.match(/^ {4}\{\n(?: {6}.*\n)+ {4}\}/gm) ?? [];

test("a damaged file costs itself, and nothing else of a film", async () => {
	const { folder: whole, steps } = await makeFilm();
	const history = await textOf(projectStateFilePath(whole));
	// Guards the pattern itself: if the file were laid out differently, it would find no steps and
	// the comparison below would demand nothing.
	expect(stepsIn(history)).toHaveLength(steps.length);
	for (let seed = 1; seed <= films; seed++) {
		const random = randomNumbers(seed * 7919);
		const folder = await copyFilm(whole);
		const files = listLocalFiles(folder).filter((it) => it.endsWith(".json"));
		// One time in three it is the history for certain, otherwise any of the JSON files.
		const path = random(3)
			? (files[random(files.length)] as string)
			: projectStateFilePath(folder);
		await writeLocalFile(path, new Blob([damage(await textOf(path), random)]));
		// Read back as text, since a cut may split a character; the rescued copy is read in the
		// same way.
		const damaged = await textOf(path);
		const isHistory = path === projectStateFilePath(folder);
		const at = `film ${seed}, ${path}: ${isHistory ? "" : damaged}`;

		// Home shows it, and it opens with all that can be read.
		const listed = await readProjectItem(folder);
		expect(listed, at).toMatchObject({ kind: "videoEdit" });
		const session = await EditorSession.open(folder, engine);
		const { snapshots } = session.steps;
		const kept = steps.filter((step) =>
			snapshots.some((other) => projectDocumentEquals(step, other)),
		);
		// A step whose text survived unbroken must be kept. If one of six is hit, at least five
		// have to come back; more is fine, as damage may leave a step's meaning alone. Damage to
		// any other file must cost no step.
		const readable = isHistory
			? stepsIn(history).filter((step) => damaged.includes(step))
			: steps;
		expect(kept.length, at).toBeGreaterThanOrEqual(readable.length);

		// The engine can draw it, and whoever was hidden is hidden.
		const { value: film } = session.project;
		const itsFiles = new ItemFiles(folder);
		await itsFiles.load(film);
		expect(engine.edl, at).toEqual(buildEditDecisionList(film, itsFiles));
		expect(engine.tracks, at).toEqual(buildCompositorStack(film, itsFiles));
		for (const clip of film.videoClips) {
			const steadying = itsFiles.steadying(clip);
			if (steadying) steadyViews(steadying);
			// A clip without blur passes by the stand-by name. One with blur must have somebody to
			// hide, as an empty list would show the face.
			const { trails } = itsFiles.faceBlur(clip) ?? { trails: ["nobody's"] };
			expect(trails, at).not.toEqual([]);
		}

		// It can be changed, and its places are there as long as anybody knows its template.
		await pendingJobs(folder);
		// Only a lost template is forgiven; the film must then still be editable through its
		// session alone.
		const apply = await TemplateApply.open(session).catch((error) => {
			if (!(error instanceof LostTemplateError)) throw error;
		});
		await session.edit("link mode", (project) => ({
			...project,
			linkMode: !project.linkMode,
		}));
		await (apply ?? session).close();
		const { slots, textSlots } = apply?.record.value ?? {};
		if (apply) expect([slots, textSlots], at).toMatchObject([[{}, {}], [{}]]);

		// What was lost may be rescued one day.
		if (snapshots.length < steps.length) {
			const copies = listLocalFiles(`${folder}proc/`).filter((it) =>
				it.includes("unreadable"),
			);
			// Exactly one copy, with the very text that could not be read.
			expect(await Promise.all(copies.map(textOf)), at).toEqual([damaged]);
		}
		await deleteProjectFolder(folder);
	}
});
