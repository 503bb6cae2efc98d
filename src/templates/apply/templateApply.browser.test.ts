import { beforeAll, expect, test } from "vitest";
import { readTemplateProject } from "../../../protocol/templates/templateProject.ts";
import type { TemplateModel } from "../../../protocol/templates/templates.ts";
import { RecordingEngine } from "../../editor/video/film/recordingEngine.testing.ts";
import { EditorSession } from "../../editor/video/session/editorSession.ts";
import {
	listLocalFiles,
	loadLocalFiles,
} from "../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../project/clips/videoInfo.ts";
import { readProjectConfig } from "../../project/folders/projectFolders.ts";
import { listTemplateApplyRecords } from "./applyRecord.ts";
import { beginTemplateApply } from "./beginTemplateApply.ts";
import { TemplateApply } from "./templateApply.ts";

const words = "packages/gui_editor_video/assets/lottie_texts/hello.json";
const slotInfo = { isReplaceable: true };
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
				...{ overlayId: "overlay_1", lottieAssetPath: words },
				...{ text: "Summer", isReplaceable: true },
			},
		],
		overlays: [
			{
				...{ id: "overlay_1", positionDx: 0.1, positionDy: 0.1, sizeW: 0.8 },
				...{ sizeH: 0.2, rotation: 0, startSec: 0, endSec: 2 },
			},
		],
	},
	"tid",
);
const template = {
	...{ id: "tid", name: "Summer", thumbnailR2Url: null, authorUserId: "ann" },
	snapshot,
} as TemplateModel;

const film = (name: string) => new File([name], `${name}.mov`);

const engine = new RecordingEngine();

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
		["clip_4", film("a")],
		["clip_9", film("b")],
	]);
	const folder = await beginTemplateApply(template, picks, engine);
	const first = await open(folder);
	const clips = () => first.session.project.value.videoClips;
	expect(clips()).toMatchObject([
		{ clipId: "clip_0", durationSec: 2, speedFactor: 1.5, activeVersion: 0 },
		{ clipId: "clip_1", startSec: 2, durationSec: 1, activeVersion: 0 },
	]);
	expect(first.session.canUndo.value).toBe(false);

	await Promise.all([
		first.apply.fill("clip_9", film("c")),
		first.apply.changeShown("clip_4", { volume: 0.2 }),
		first.apply.changeText("overlay_1", { userText: "Winter" }),
	]);
	expect(clips()).toMatchObject([{ audioVolume: 20 }, { activeVersion: 1 }]);
	expect(first.session.project.value.textClips).toMatchObject([
		{ customText: "Winter" },
	]);
	const [, second] = first.apply.record.value.slots;
	expect(second?.pickedAsset?.assetId).toMatch(/^c\.mov/);
	await first.session.close();

	const again = await open(folder);
	expect(again.apply.record.value).toEqual(first.apply.record.value);
	expect(again.session.project.value.videoClips).toMatchObject([
		{ audioVolume: 20 },
		{ activeVersion: 1 },
	]);
	await again.apply.changeText("overlay_1", { isVisible: false });
	expect(again.session.project.value).toMatchObject({
		textClips: [],
		videoClips: [{ audioVolume: 20 }, { activeVersion: 1 }],
	});
	expect(await listTemplateApplyRecords()).toMatchObject([
		{ templateName: "Summer" },
	]);
	await again.apply.becomeFilm();
	await again.session.close();
	expect(await listTemplateApplyRecords()).toEqual([]);
	expect(await readProjectConfig(folder)).toMatchObject({ name: "Summer" });
});

test("what can't be filled leaves nothing", async () => {
	const before = listLocalFiles("projects/");
	const picks = new Map([["clip_4", film("a")]]);
	await expect(beginTemplateApply(template, picks, engine)).rejects.toThrow(
		/missingSlotFill/,
	);
	expect(listLocalFiles("projects/")).toEqual(before);
});
