import {
	listLocalFiles,
	localFileExists,
} from "../../platform/files/localFiles.ts";
import { type StoredMap, withoutAbsent } from "../storedFields.ts";
import {
	type ProjectFeatureKind,
	projectFeatureFromName,
} from "./projectFeatureKind.ts";
import type { ProjectConfig } from "./projectFolders.ts";

/**
 * The config of a project as far as it could be read. Without its feature no list would ever
 * show the project again, so the project's own files tell that.
 */
export function wholeConfig(
	projectFolder: string,
	{ feature, name, durationsec, ...others }: StoredMap = {},
): ProjectConfig {
	const stored = typeof feature === "string" ? feature : "";
	return withoutAbsent({
		...others,
		feature: projectFeatureFromName(stored)
			? stored
			: (featureOf(projectFolder) ?? stored),
		name: typeof name === "string" ? name : undefined,
		durationsec: typeof durationsec === "number" ? durationsec : undefined,
	});
}

function featureOf(folder: string): ProjectFeatureKind | undefined {
	if (listLocalFiles(`${folder}proc/clips/`).length) return "videoEdit";
	// Only what styles are tried on is a film, or has its card beside it.
	const isStyled =
		localFileExists(`${folder}source.mp4`) ||
		listLocalFiles(`${folder}source/`).length > 0;
	if (isStyled) return "aiVideoFilter";
	const isPhoto = (path: string) => path.startsWith(`${folder}source.`);
	return listLocalFiles(folder).some(isPhoto) ? "edit" : undefined;
}
