import type {
	StackTrack,
	TextTrack,
} from "../../../../engine/protocol/stack.ts";
import { cropOf } from "../../../../engine/render/placement.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { captionSpan, saidAtSec } from "../../../project/captions.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { wayWithSpeaker } from "../timeline/captions/movingSpeaker.ts";
import { raisedCaption } from "../timeline/captions/raisedCaptions.ts";
import { itemFields } from "./itemFields.ts";
import type { ItemFiles } from "./itemFiles.ts";

function animatedText(item: TimelineItem, files: ItemFiles) {
	const path = item.lottieAssetPath;
	return {
		fontFamily: item.fontFamily ?? "",
		fontPath: path ? files.fontPath(item) : "",
		lottieJsonContent: path ? files.lottieJson(path) : "",
	};
}

/** One track for each caption that can be seen inside its item. */
export function captionTracks(
	item: TimelineItem,
	files: ItemFiles,
	project: ProjectState,
): TextTrack[] {
	return (item.captionCues ?? []).flatMap((caption): TextTrack[] => {
		const { overlayId, text, wordTimes } = caption;
		const span = captionSpan(item, caption);
		if (!span || !text.trim()) return [];
		const [startSec, endSec] = span;
		const keyframes = wayWithSpeaker(item, project, span);
		return [
			{
				trackId: overlayId,
				startSec,
				endSec,
				type: "text",
				overlayId,
				...raisedCaption(item.box, project, span),
				...(keyframes && { keyframes }),
				...animatedText(item, files),
				customText: text,
				wordTimes: wordTimes?.map((time) => saidAtSec(item, time) - startSec),
			},
		];
	});
}

/** Nothing where no words were written: the animation would show some of its own. */
export function textTrack(
	item: TimelineItem,
	files: ItemFiles,
	{ asksForWords }: { asksForWords: boolean },
): StackTrack[] {
	const isWordless = !item.customText?.trim();
	if (item.lottieAssetPath && isWordless && !asksForWords) return [];
	const placed = {
		...itemFields(item),
		overlayId: item.overlayId ?? "",
		...item.box,
	};
	if (item.lottieAssetPath)
		return [
			{
				...placed,
				...animatedText(item, files),
				type: "text",
				customText: isWordless ? appStrings.typeText : (item.customText ?? ""),
			},
		];
	return [
		{
			...placed,
			...cropOf(item.canvasTransform),
			type: "sticker",
			resolvedStickerPath: item.stickerAssetPath
				? files.localPath(item.stickerAssetPath)
				: "",
			mediaOverlayPath: "",
		},
	];
}

export function mediaTrack(item: TimelineItem, files: ItemFiles): StackTrack {
	const shared = {
		...itemFields(item),
		overlayId: item.overlayId ?? "",
		...item.box,
		mediaOverlayPath: files.mediaPath(item),
		...cropOf(item.canvasTransform),
		faceBlur: files.faceBlur(item),
	};
	if (!item.isVideoOverlay)
		return { ...shared, type: "sticker", resolvedStickerPath: "" };
	return {
		...shared,
		type: "video_overlay",
		overlayTrimStartSec: item.contentOffsetSec + item.trimStartSec,
		chromaKey: item.chromaKeyTransparent ?? false,
		speedFactor: item.speedFactor > 0 ? item.speedFactor : 1,
		...(item.speedSegments.length && { speedSegments: item.speedSegments }),
	};
}
