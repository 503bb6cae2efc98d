import { listLocalFiles } from "../../platform/files/localFolders.ts";

const mark = ".unreadable-";

/** Where a history that can't be read is kept, before the next save replaces it. */
export const unreadableCopyOf = (path: string) =>
	path.replace(".json", `${mark}${Date.now()}.json`);

/** Whether a project keeps such a history: nobody knows what files that still needs. */
export const hasUnreadableHistory = (projectFolder: string) =>
	listLocalFiles(`${projectFolder}proc/`).some((path) => path.includes(mark));
