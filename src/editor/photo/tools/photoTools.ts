import { ValueNotifier } from "../../../platform/notifier.ts";
import type { Feature } from "../../../project/feature.ts";
import type { IconName } from "../../../ui/icons/drawings.ts";
import { isOffered } from "../../tools/isOffered.ts";
import type { PhotoSession, PhotoTool } from "../session/photoSession.ts";
import { colorsBend, tune } from "./adjustments.tsx";
import { alter } from "./ai/alter.tsx";
import { beardPaint } from "./ai/beardPaint.tsx";
import { colorize } from "./ai/colorize.tsx";
import { dress } from "./ai/dress.tsx";
import { emotions } from "./ai/emotions.tsx";
import { faceSwap } from "./ai/faceSwap.tsx";
import { glass } from "./ai/glass.tsx";
import { hairVariant } from "./ai/hairVariant.tsx";
import { retake } from "./ai/retake.tsx";
import { variations } from "./ai/variations.tsx";
import { aiLighting } from "./aiLighting.tsx";
import { bokeh } from "./bokeh.tsx";
import { collage } from "./collage/collage.tsx";
import { cropRotate } from "./cropRotate.tsx";
import { cut } from "./cut.tsx";
import { eraser } from "./eraser/eraser.tsx";
import { textEraser } from "./eraser/textEraser.tsx";
import { beautify } from "./face/beautify.tsx";
import { eye } from "./face/eye.tsx";
import { faceBlur } from "./face/faceBlur.tsx";
import { lighting } from "./face/lighting.tsx";
import { makeUp } from "./face/makeUp.tsx";
import { sculpt } from "./face/sculpt.tsx";
import { teethWhiten } from "./face/teethWhiten.tsx";
import { filters } from "./filters.tsx";
import { geometry } from "./geometry/geometry.tsx";
import { imageEffects } from "./imageEffects.tsx";
import { move } from "./move/move.tsx";
import { enhance } from "./scene/enhance.tsx";
import { outPaint } from "./scene/outPaint.tsx";
import { restoreOld } from "./scene/restoreOld.tsx";
import { skyPaint } from "./scene/skyPaint.tsx";
import { photoText } from "./text/photoText.tsx";

interface PhotoToolGroup {
	name: "photoEdit" | "photoAiEdit" | "photoBeauty" | "photoAdjust";
	icon: IconName;
	tools: readonly PhotoTool[];
}

/** The photo editor's tools in their order. A group without tools is not shown. */
const groups: readonly PhotoToolGroup[] = [
	{
		name: "photoEdit",
		icon: "groupEdit",
		tools: [
			eraser,
			textEraser,
			cropRotate,
			cut,
			move,
			photoText,
			faceBlur,
			collage,
		],
	},
	{
		name: "photoAiEdit",
		icon: "groupAiEdit",
		tools: [
			faceSwap,
			enhance,
			colorize,
			restoreOld,
			retake,
			alter,
			skyPaint,
			aiLighting,
			variations,
			dress,
			glass,
			hairVariant,
			beardPaint,
			outPaint,
		],
	},
	{
		name: "photoBeauty",
		icon: "groupBeauty",
		tools: [
			sculpt,
			beautify,
			makeUp,
			emotions,
			lighting,
			eye,
			teethWhiten,
			geometry,
		],
	},
	{
		name: "photoAdjust",
		icon: "groupAdjust",
		tools: [tune, filters, imageEffects, colorsBend, bokeh],
	},
];

/** Those that are offered. */
export function photoToolGroups(): PhotoToolGroup[] {
	return groups
		.map((group) => ({
			...group,
			tools: group.tools.filter(isOffered),
		}))
		.filter(({ tools }) => tools.length > 0);
}

type GroupName = PhotoToolGroup["name"];

/** Those whose tools the bar shows; they stay like that for the next photo. */
export const unfoldedGroups = new ValueNotifier<readonly GroupName[]>([]);

export function toggleGroup(name: GroupName): void {
	const { value: unfolded } = unfoldedGroups;
	unfoldedGroups.value = unfolded.includes(name)
		? unfolded.filter((other) => other !== name)
		: [...unfolded, name];
}

/** Whoever closes a tool finds it among those of its group, however it was opened. */
export function unfoldGroupOf(tool: PhotoTool): void {
	const group = groups.find(({ tools }) => tools.includes(tool));
	if (group && !unfoldedGroups.value.includes(group.name))
		toggleGroup(group.name);
}

/** Opens a tool by its name. */
export function openTool({ toolbox }: PhotoSession, name: Feature): void {
	const tools = photoToolGroups().flatMap(({ tools }) => tools);
	const tool = tools.find((tool) => tool.name === name);
	if (tool) toolbox.toggle(tool);
}
