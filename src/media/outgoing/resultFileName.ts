import {
	currentProjectFolder,
	projectFolderOf,
} from "../../project/folders/currentProjectFolder.ts";
import {
	extensionOf,
	readProjectConfig,
} from "../../project/folders/projectFolders.ts";

/** What a result is called outside the app: like its project, or by the moment. */
export async function resultFileName(path: string): Promise<string> {
	const name = await projectNameOf(path);
	return (
		(name ? asFileName(name) : nameOfMoment(new Date())) + extensionOf(path)
	);
}

/** The name of the project that a result lies in, or was just made from. */
export async function projectNameOf(path: string): Promise<string | undefined> {
	const folder = projectFolderOf(path) ?? currentProjectFolder.value;
	return (folder && (await readProjectConfig(folder))?.name) || undefined;
}

function asFileName(name: string): string {
	return name.replace(/[\\/:*?"<>|\p{Cc}]/gu, "_").replace(/^\./, "_");
}

function nameOfMoment(time: Date): string {
	const two = (part: number) => String(part).padStart(2, "0");
	const day = [time.getFullYear(), time.getMonth() + 1, time.getDate()];
	const clock = [time.getHours(), time.getMinutes(), time.getSeconds()];
	return `Klipora_${day.map(two).join("")}_${clock.map(two).join("")}`;
}
