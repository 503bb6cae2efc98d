/** What made a project, and so which screen opens it; stored by name. */
export const projectFeatureKinds = [
	"edit",
	"aiFilters",
	"faceSwap",
	"avatar",
	"textToImage",
	"textToVideo",
	"imageAnimate",
	"parallax",
	"danceMotion",
	"faceMotion",
	"imageMotion",
	"customMotion",
	"logoMaker",
	"garbello",
	"videoEdit",
	"aiVideoFilter",
	"collage",
	"aiChatEdit",
] as const;

export type ProjectFeatureKind = (typeof projectFeatureKinds)[number];

/**
 * Stored names that are no kind themselves, with the kind each now stands for. The keys have to
 * match exactly, spaces and case included.
 */
const olderNames: Record<string, ProjectFeatureKind> = {
	editor: "edit",
	avatar: "avatar",
	"ai create": "textToImage",
	plx_view: "parallax",
	"little figure": "avatar",
	"face swap": "faceSwap",
};

export function projectFeatureFromName(
	name: string | undefined,
): ProjectFeatureKind | undefined {
	if (!name) return undefined;
	// Current names win over older ones. The own-key check matters because the name comes from
	// stored data: "toString" would otherwise find the function that every object inherits.
	return (
		projectFeatureKinds.find((kind) => kind === name) ??
		(Object.hasOwn(olderNames, name) ? olderNames[name] : undefined)
	);
}
