import { beforeAll, expect, test } from "vitest";
import {
	loadLocalFiles,
	localFileExists,
} from "../../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../../project/clips/videoInfo.ts";
import { trackNames } from "../../../project/projectDocument.ts";
import { projectDocumentEquals } from "../../../project/projectEquality.ts";
import { RecordingEngine } from "../film/recordingEngine.testing.ts";
import { buildCompositorStack } from "../sync/buildCompositorStack.ts";
import { buildEditDecisionList } from "../sync/buildEditDecisionList.ts";
import { ItemFiles } from "../sync/itemFiles.ts";
import { trimItemEnd } from "../timeline/edits/trimItem.ts";
import { setItemValues } from "../timeline/keyframes/valuesAtPlayhead.ts";
import { createVideoProject } from "./createVideoProject.ts";
import { EditorSession } from "./editorSession.ts";

beforeAll(async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
});

const engine = new RecordingEngine();
const video = new File(["a video"], "picked.mov");

function randomNumbers(seed: number): () => number {
	let state = seed;
	return () => {
		state = (state * 48271) % 2147483647;
		return state / 2147483647;
	};
}

/** What the engine has and what the items need, compared with the open project. */
function checkAgreement(session: EditorSession) {
	const project = session.project.value;
	const files = new ItemFiles(session.projectFolder);
	expect(engine.edl).toEqual(buildEditDecisionList(project, files));
	expect(engine.tracks).toEqual(buildCompositorStack(project, files));
	const missing = [...project.videoClips, ...project.videoOverlayClips]
		.map((item) => files.mediaPath(item))
		.filter((path) => !localFileExists(path));
	expect(missing).toEqual([]);
}

async function randomEdit(session: EditorSession, random: () => number) {
	const items = trackNames.flatMap((track) => session.project.value[track]);
	const clipId = items[Math.floor(random() * items.length)]?.clipId ?? "";
	session.selectTimelineItem(random() < 0.5 ? clipId : undefined);
	void session.playback.seek(random() * session.durationSec);
	const edits: (() => Promise<unknown>)[] = [
		() => session.splitAtPlayhead(),
		() => session.splitAtPlayhead(),
		() => session.deleteTimelineItem(clipId),
		() => session.duplicateTimelineItem(clipId),
		() => session.addMainClip(video),
		() => session.addMediaOverlay(video),
		() => session.replaceItemMedia(clipId, video),
		() => session.applyMotionToClip(clipId, 0.5 + random() * 3),
		() => session.addKeyframeAtPlayhead(),
		() =>
			session.edit("opacity", (project) =>
				setItemValues(project, clipId, { opacity: 50 }, session.view),
			),
		() =>
			session.edit("trim", (project) => {
				const end = random() * session.durationSec;
				return trimItemEnd(project, clipId, end, session.view).project;
			}),
		() => session.undo(),
		() => session.undo(),
		() => session.redo(),
	];
	await edits[Math.floor(random() * edits.length)]?.();
}

test("engine, files and undo steps stay with the project through random edits", async () => {
	for (const seed of [1, 2, 3, 4]) {
		const random = randomNumbers(seed);
		const folder = await createVideoProject(video, engine);
		let session = await EditorSession.open(folder, engine);
		for (let step = 0; step < 40; step++) {
			await randomEdit(session, random);
			checkAgreement(session);
			const edited = session.project.value;
			if (session.canUndo.value && random() < 0.3) {
				await session.undo();
				checkAgreement(session);
				await session.redo();
				expect(projectDocumentEquals(session.project.value, edited)).toBe(true);
			}
		}
		const left = session.project.value;
		await session.close();
		session = await EditorSession.open(folder, engine);
		expect(projectDocumentEquals(session.project.value, left)).toBe(true);
		checkAgreement(session);
		await session.close();
	}
});
