import { localBase } from "../../platform/files/localFiles.ts";
import { ValueNotifier } from "../../platform/notifier.ts";

/** The open project's folder, such as "projects/1767070000000/". */
export const currentProjectFolder = new ValueNotifier<string | undefined>(
	undefined,
);

/** Makes the project that a path lies in the open one; none when it lies in none. */
export function setCurrentProjectFolder(path: string | undefined): void {
	currentProjectFolder.value = path && projectFolderOf(path);
}

/** The storage-relative project folder that a path lies in. */
export function projectFolderOf(path: string): string | undefined {
	const folder = /.*projects\/[^/]+/.exec(path)?.[0];
	if (!folder) return undefined;
	return `${folder.startsWith(localBase) ? folder.slice(localBase.length) : folder}/`;
}
