import type { ProjectDocument } from "../projectDocument.ts";
import {
	projectDocumentFromJson,
	projectDocumentToJson,
} from "../projectDocumentJson.ts";
import { asMap } from "../storedFields.ts";

/*
 * A browser may end a page at any moment, also while its last edit is being written. Until
 * it is, the edit is noted in the one storage that takes things at once, and read back
 * from there when the project opens again.
 */
const keyOf = (projectFolder: string) => `unsavedEdit:${projectFolder}`;

/** False when there is no room: the file is then the only place for the edit. */
export function noteUnsavedEdit(
	projectFolder: string,
	document: ProjectDocument,
): boolean {
	try {
		localStorage.setItem(
			keyOf(projectFolder),
			JSON.stringify(projectDocumentToJson(document)),
		);
		return true;
	} catch {
		// An older edit must not pass for the last one.
		forgetUnsavedEdit(projectFolder);
		return false;
	}
}

export function readUnsavedEdit(
	projectFolder: string,
): ProjectDocument | undefined {
	const text = localStorage.getItem(keyOf(projectFolder));
	try {
		return text === null
			? undefined
			: projectDocumentFromJson(asMap(JSON.parse(text)));
	} catch {
		return undefined;
	}
}

export function forgetUnsavedEdit(projectFolder: string): void {
	localStorage.removeItem(keyOf(projectFolder));
}
