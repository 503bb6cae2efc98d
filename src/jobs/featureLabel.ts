/*
 * Finds the words for a tool or for a kind of project. A tool is named by its icon's label first,
 * and by the kind of its results where the icon has none; if both fail, the name is empty.
 */
import { appStrings } from "../l10n/appStrings.ts";
import type { Feature } from "../project/feature.ts";
import type { ProjectFeatureKind } from "../project/folders/projectFeatureKind.ts";
import type { IconName } from "../ui/icons/drawings.ts";
import { iconLabelOf } from "../ui/icons/iconLabels.ts";
import { resultToolKindOf } from "./resultToolKind.ts";

/**
 * Functions, so that the string is read when a label is asked for and not when the module loads.
 * Kinds left out here get an empty label.
 */
const labels: Partial<Record<ProjectFeatureKind, () => string>> = {
	edit: () => appStrings.editedPhotos,
	aiFilters: () => appStrings.aiFilters,
	faceSwap: () => appStrings.faceSwap,
	avatar: () => appStrings.avatar,
	textToImage: () => appStrings.textToImage,
	parallax: () => appStrings.parallax,
	aiVideoFilter: () => appStrings.styles,
	aiChatEdit: () => appStrings.aiChat,
	faceMotion: () => appStrings.motion,
	imageMotion: () => appStrings.motion,
	customMotion: () => appStrings.motion,
};

/** What such things are called together. */
export const projectKindLabel = (kind: ProjectFeatureKind): string =>
	labels[kind]?.() ?? "";

/** Tools whose icons are called otherwise. */
const icons: Partial<Record<Feature, IconName>> = {
	aiEditDress: "clothes",
	aiEditEmotion: "emotion",
	aiEditFloating: "floating",
	aiEditHair: "hair",
	aiEditLight: "light",
	aiEditMakeup: "makeup",
	aiEditSky: "sky",
	aiLighting: "facelight",
	beardPaint: "beard",
	dress: "clothes",
	editPaint: "editpaint",
	emotions: "emotion",
	glass: "glasses",
	hairVariant: "hair",
	outPaint: "outpaint",
	restoreOld: "restore",
	skyPaint: "sky",
};

/** What the user calls the work of a tool: as its icon does, or by what comes of it. */
export function featureLabel(feature: Feature): string {
	// Answered before any icon is looked up.
	if (feature === "enhance") return appStrings.enhance;
	// So "dress" takes the label of "clothes", while a tool missing from the icons is looked up
	// under its own name.
	const kind = resultToolKindOf(feature);
	return (
		iconLabelOf(icons[feature] ?? (feature as IconName)) ||
		(kind ? projectKindLabel(kind) : "")
	);
}
