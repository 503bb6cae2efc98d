import { type SavedItem, savedMedia } from "../../home/projects/savedMedia.ts";
import { resultToolKindOf } from "../../jobs/resultToolKind.ts";
import { localFileExists } from "../../platform/files/localFiles.ts";
import type { Feature } from "../../project/feature.ts";
import type { ProjectFeatureKind } from "../../project/folders/projectFeatureKind.ts";
import { useValue } from "../../ui/useNotifier.ts";

/** Where a tool keeps what it makes. */
export const creationKindOf = (feature: Feature): ProjectFeatureKind =>
	resultToolKindOf(feature) ?? "edit";

/** The finished films and photos of one kind, newest first. */
export function useCreations(kind: ProjectFeatureKind): readonly SavedItem[] {
	return useValue(savedMedia())
		.filter((item) => item.kind === kind)
		.sort((a, b) => b.saved - a.saved);
}

/** The path of what a screen has just made; nothing once the user has deleted it. */
export function useMade(path: string | undefined): string | undefined {
	useValue(savedMedia());
	return path && localFileExists(path) ? path : undefined;
}
