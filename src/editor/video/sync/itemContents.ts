import type { ProjectState } from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import {
	animationAsset,
	baseName,
	effectAsset,
	filterAsset,
	transitionShaderAsset,
} from "../../looks/effectAssets.ts";

/** A shader, colour table or animated text that the engine is handed as its content. */
interface ItemContent {
	path: string;
	/** What people know it by. */
	name: string;
}

/** Everything of the kind that a project needs. */
export function contentsOf(project: ProjectState): ItemContent[] {
	const animated = [...project.videoClips, ...project.videoOverlayClips];
	const ofItem = (
		item: TimelineItem,
		path: string | undefined,
		assetOf = (path: string) => path,
	): ItemContent[] => (path ? [{ path: assetOf(path), name: item.label }] : []);
	const unnamed = (
		path: string | undefined,
		assetOf: (path: string) => string,
	): ItemContent[] =>
		path ? [{ path: assetOf(path), name: titleOf(path) }] : [];
	return [
		...project.videoClips.flatMap(({ transition }) =>
			unnamed(transition?.shaderPath, transitionShaderAsset),
		),
		...project.effectClips.flatMap((item) =>
			ofItem(item, item.effectFilePath, effectAsset),
		),
		...project.filterClips.flatMap((item) =>
			ofItem(item, item.effectFilePath, filterAsset),
		),
		...project.textClips.flatMap((item) => ofItem(item, item.lottieAssetPath)),
		...animated.flatMap((item) =>
			[
				item.animationStartFilePath,
				item.animationEndFilePath,
				item.animationComboFilePath,
			].flatMap((path) => unnamed(path, animationAsset)),
		),
	];
}

/** "fade_in.glsl" is known as "Fade in". */
function titleOf(path: string): string {
	const words = baseName(path).replaceAll(/[_-]+/g, " ").trim();
	return words.charAt(0).toUpperCase() + words.slice(1);
}
