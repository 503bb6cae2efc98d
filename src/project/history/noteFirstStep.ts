import type { ProjectDocument } from "../projectDocument.ts";
import { noteChange } from "./notedChanges.ts";
import { changeHistory, emptyProjectHistory } from "./projectHistory.ts";

/** Begins the undo steps of a new project; whoever opens it writes their file. */
export function noteFirstStep(
	projectFolder: string,
	document: ProjectDocument,
): Promise<void> {
	const step = { step: document };
	const { version } = changeHistory(emptyProjectHistory(), step);
	return noteChange(projectFolder, version, step);
}
