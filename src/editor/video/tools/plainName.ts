import { appStrings } from "../../../l10n/appStrings.ts";
import { areCaptions } from "../../../project/captions.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { isPlainLabel } from "../media/mainClip.ts";
import { takeLabel } from "../sound/voiceOver.ts";

/** The name of an item whose label, which projects keep in English, says no more than its kind. */
export function plainName(item: TimelineItem): string | undefined {
	const { label } = item;
	if (isPlainLabel(label))
		return item.isImage ? appStrings.photo : appStrings.video;
	if (label.startsWith(takeLabel)) return appStrings.audio;
	const isWordless = item.lottieAssetPath && !item.customText?.trim();
	if (isWordless && !areCaptions(item)) return appStrings.text;
	return undefined;
}
