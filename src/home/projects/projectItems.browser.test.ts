import { beforeAll, expect, test } from "vitest";
import { jobWorks } from "../../jobs/followJobs.ts";
import type { JobWork } from "../../jobs/jobWork.ts";
import {
	listLocalFiles,
	loadLocalFiles,
	localBase,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import {
	deleteProjectFolder,
	renameProject,
} from "../../project/folders/projectFolders.ts";
import { noteSteps } from "../../project/history/notedSteps.ts";
import { layers } from "../../ui/overlay/layerStack.ts";
import { coverOf, makeCover } from "./covers.ts";
import { askToDeleteProject } from "./projectActions.tsx";
import { projectItems } from "./projectItems.ts";

beforeAll(loadLocalFiles);

async function writeProject(
	time: number,
	files: string[],
	feature = "videoEdit",
): Promise<string> {
	const folder = `projects/${time}/`;
	const config = JSON.stringify({ feature, filmVersion: 7 });
	await writeLocalFile(`${folder}config.json`, config);
	for (const file of files) await writeLocalFile(folder + file, "x");
	return folder;
}

const clip = "proc/clips/clip_0/0/video.mp4";
const edits = "proc/project_state.json";
const film = "proc/export_final.mp4";
const historyOf = (version: number) =>
	JSON.stringify({ version, snapshots: [] }, null, 2);

test("projects are listed as they are edited; what lost its media goes", async () => {
	const old = await writeProject(1000, [clip, edits, film]);
	const lost = await writeProject(2000, ["proc/0.png", edits]);
	const photo = await writeProject(2500, ["original.png"], "edit");
	const inMaking = await writeProject(Date.now(), []);
	await writeLocalFile(old + edits, historyOf(7));
	const latest = await writeProject(3000, [clip, edits]);
	const items = projectItems();
	// Other tests leave projects of their own.
	const ours = [old, lost, photo, inMaking, latest];
	const folders = () =>
		items.value
			?.map(({ folder }) => folder)
			.filter((folder) => ours.includes(folder));
	await expect.poll(folders).toEqual([latest, old]);
	await expect.poll(() => listLocalFiles(lost)).toEqual([]);
	expect(listLocalFiles(inMaking)).toHaveLength(1);
	expect(listLocalFiles(photo)).toHaveLength(2);

	const filmOfOld = () =>
		items.value?.find(({ folder }) => folder === old)?.film;
	expect(filmOfOld()).toBe(old + film);
	// An edit puts it first; its film no longer shows what it is.
	await writeLocalFile(old + edits, historyOf(8));
	await expect.poll(folders).toEqual([old, latest]);
	expect(filmOfOld()).toBeUndefined();

	await renameProject(latest, "Holiday");
	const named = () => items.value?.find(({ folder }) => folder === latest);
	await expect.poll(() => named()?.name).toBe("Holiday");
	await deleteProjectFolder(old);
	await expect.poll(folders).toEqual([latest]);
	for (const file of [clip, edits]) await writeLocalFile(inMaking + file, "x");
	await expect.poll(folders).toEqual([inMaking, latest]);
});

test("a photo is listed with a small picture of how it was left", async () => {
	const picture = async (color: string) => {
		const canvas = new OffscreenCanvas(1280, 960);
		const context = canvas.getContext(
			"2d",
		) as OffscreenCanvasRenderingContext2D;
		context.fillStyle = color;
		context.fillRect(0, 0, 1280, 960);
		return canvas.convertToBlob();
	};
	const folder = await writeProject(4000, [], "edit");
	await writeLocalFile(`${folder}source.png`, await picture("red"));
	const item = () => projectItems().value?.find((one) => one.folder === folder);
	const colorShown = async () => {
		const project = item();
		if (!project) return undefined;
		await makeCover(project);
		const cover = coverOf(project);
		if (!cover) return undefined;
		const bitmap = await createImageBitmap(await openLocalFile(cover));
		const canvas = new OffscreenCanvas(1, 1);
		const context = canvas.getContext(
			"2d",
		) as OffscreenCanvasRenderingContext2D;
		context.drawImage(bitmap, 0, 0);
		const [red = 0, green = 0] = context.getImageData(0, 0, 1, 1).data;
		return [bitmap.width, red > green ? "red" : "green"];
	};
	await expect.poll(colorShown).toEqual([640, "red"]);
	// The app was ended right after an edit, before its picture was there.
	const path = `${folder}work/green.png`;
	await writeLocalFile(path, await picture("green"));
	const area = { left: 0, top: 0, width: 1, height: 1 };
	const patch = { kind: "patch", path: localBase + path, ...area } as const;
	const edit = { looks: [], retouch: [patch] };
	await noteSteps(folder, {
		shown: 1,
		steps: [{ number: 1, made: Date.now(), edit }],
	});
	await renameProject(folder, "Green");
	await expect.poll(colorShown).toEqual([640, "green"]);
});

test("nobody deletes paid work with its project without being asked", async () => {
	const folder = await writeProject(5000, [clip, edits]);
	const work = {
		title: "Colorize",
		isSpent: true,
		job: { outputPath: folder },
	};
	jobWorks.value = [work as JobWork];
	const about = { folder, created: 0, edited: 0, bytes: 0 };
	for (const stops of [false, true]) {
		const asked = askToDeleteProject({ ...about, kind: "videoEdit" });
		const question = layers.top;
		question?.close(true);
		await expect.poll(() => layers.top && layers.top !== question).toBe(true);
		layers.top?.close(stops);
		await asked;
		expect(listLocalFiles(folder).length > 0).toBe(!stops);
	}
	jobWorks.value = [];
});
