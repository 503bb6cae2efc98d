import { listLocalFiles } from "../../platform/files/localFiles.ts";
import { watchLocalFolder } from "../../platform/files/localFolders.ts";
import { logError, logWarning } from "../../platform/log/appLog.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import {
	deleteProjectFolder,
	readProjectConfig,
} from "../../project/folders/projectFolders.ts";
import {
	isVideoProject,
	type ProjectItem,
	projectHasMedia,
	readProjectItem,
} from "./projectItem.ts";

type Items = readonly ProjectItem[];

/** An edit writes several files, one after the other. */
const settleMs = 200;

/** A project that is just being made has no media yet. */
const makingMs = 60_000;

let items: ValueNotifier<Items | undefined> | undefined;

/** The user's projects, last edited first, kept up to date; undefined until they are read. */
export function projectItems(): ValueNotifier<Items | undefined> {
	if (!items) {
		items = new ValueNotifier<Items | undefined>(undefined);
		follow(items).catch((error) => logError("Projects can't be read", error));
	}
	return items;
}

async function follow(items: ValueNotifier<Items | undefined>): Promise<void> {
	const changed = new Set<string>();
	let timer: ReturnType<typeof setTimeout> | undefined;
	const read = async () => {
		const folders = [...changed];
		changed.clear();
		const found = await Promise.all(folders.map(readProjectItem));
		const others = (items.value ?? []).filter(
			({ folder }) => !folders.includes(folder),
		);
		items.value = [...others, ...found.filter((item) => !!item)].sort(
			(a, b) => b.edited - a.edited,
		);
	};
	watchLocalFolder("projects/", (path) => {
		const folder = folderOf(path);
		if (!folder) return;
		changed.add(folder);
		clearTimeout(timer);
		timer = setTimeout(read, settleMs);
	});
	for (const path of listLocalFiles("projects/")) {
		const folder = folderOf(path);
		if (folder) changed.add(folder);
	}
	const all = [...changed];
	await read();
	await deleteDeadProjects(all);
}

function folderOf(path: string): string | undefined {
	return /^projects\/\d+\//.exec(path)?.[0];
}

/** Other features keep their projects in other files: those are not ours to judge. */
async function deleteDeadProjects(folders: readonly string[]): Promise<void> {
	for (const folder of folders) {
		const age = Date.now() - Number(folder.split("/")[1]);
		if (age < makingMs || projectHasMedia(folder)) continue;
		if (!isVideoProject(await readProjectConfig(folder))) continue;
		logWarning(`${folder} has no media and goes`);
		await deleteProjectFolder(folder);
	}
}
