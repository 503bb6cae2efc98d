import { mediaKindOfPath } from "../media/view/mediaKind.ts";
import type { Feature } from "../project/feature.ts";
import type { ProjectFeatureKind } from "../project/folders/projectFeatureKind.ts";
import { newProjectMediaPath } from "../project/folders/projectFolders.ts";

const kinds: Partial<Record<Feature, ProjectFeatureKind>> = {
	outPaint: "edit",
	skyPaint: "edit",
	dress: "edit",
	glass: "edit",
	hairVariant: "edit",
	beardPaint: "edit",
	enhance: "edit",
	beautify: "edit",
	colorize: "edit",
	editPaint: "edit",
	faceSwap: "faceSwap",
	avatar: "avatar",
	ageChanging: "avatar",
	coupleChild: "avatar",
	littleFigure: "avatar",
	aiChatEdit: "aiChatEdit",
	imageAnimate: "imageMotion",
	imageGenerate: "textToImage",
	textAnimate: "customMotion",
	bodyAnimate: "faceMotion",
	faceAnimate: "faceMotion",
	parallax: "parallax",
	aiVideoEdit: "aiVideoFilter",
	emotions: "aiFilters",
};

/** Among which of the user's things a tool's results are found; nothing for most. */
export const resultToolKindOf = (
	feature: Feature,
): ProjectFeatureKind | undefined => kinds[feature];

/** Where a result is kept that belongs to no project, among what such tools have made. */
export function savedResultPath(
	feature: Feature,
	name: string,
	time?: number,
): string {
	const isVideo = mediaKindOfPath(name) === "video";
	const kind = resultToolKindOf(feature) ?? (isVideo ? "videoEdit" : "edit");
	return newProjectMediaPath(kind, name, time);
}
