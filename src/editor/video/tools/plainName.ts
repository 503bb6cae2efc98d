import { appStrings } from "../../../l10n/appStrings.ts";
import { areCaptions } from "../../../project/captions.ts";
import { isPicture, type TimelineItem } from "../../../project/timelineItem.ts";
import { isPlainLabel } from "../media/mainClip.ts";
import { takeLabel } from "../sound/soundItem.ts";

/** The name of an item whose label, which projects keep in English, says no more than its kind. */
export function plainName(item: TimelineItem): string | undefined {
	const { label } = item;
	if (isPlainLabel(label) || (!label && showsMedia(item)))
		return isPicture(item) ? appStrings.photo : appStrings.video;
	if (label === "Tune") return appStrings.tune;
	if (label === "Colors") return appStrings.colors;
	if (label.startsWith(takeLabel)) return appStrings.audio;
	const isWordless = item.lottieAssetPath && !item.customText?.trim();
	if (isWordless && !areCaptions(item)) return appStrings.text;
	return undefined;
}

/** Clips that a template brought have no label; all others have something else that is theirs. */
const showsMedia = (item: TimelineItem) =>
	item.mediaOverlayPath !== undefined ||
	[
		item.overlayId,
		item.audioFilePath,
		item.effectFilePath,
		item.tuneValues,
		item.captionCues,
	].every((own) => own === undefined);
