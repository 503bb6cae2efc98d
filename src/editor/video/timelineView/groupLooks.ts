import { appStrings } from "../../../l10n/appStrings.ts";
import { areCaptions } from "../../../project/captions.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import type { IconName } from "../../../ui/icons/drawings.ts";
import type { TrackGroup } from "../timeline/tracks/trackGroups.ts";

interface GroupLook {
	icon: IconName;
	label: () => string;
	/** Stands in the row while it is empty. */
	invitation?: () => string;
	/** Of its blocks; white text stands out on all of them. */
	color: string;
}

export const groupLooks: Record<TrackGroup, GroupLook> = {
	videoOverlay: {
		icon: "videoOverlayTrack",
		label: () => appStrings.overlay,
		color: "#5b2c77",
	},
	audio: {
		icon: "audio",
		label: () => appStrings.audio,
		invitation: () => appStrings.addAudio,
		color: "#1b3370",
	},
	text: {
		icon: "text",
		label: () => appStrings.text,
		invitation: () => appStrings.addTexts,
		color: "#1c684d",
	},
	effects: {
		icon: "videoEffect",
		label: () => appStrings.effects,
		invitation: () => appStrings.addEffects,
		color: "#772c3e",
	},
	filters: {
		icon: "filters",
		label: () => appStrings.filters,
		invitation: () => appStrings.addFilters,
		color: "#2c5477",
	},
};

/** Of a block, and of the words on it. */
export interface ItemColors {
	block: string;
	words: string;
}

const looks = Object.entries(groupLooks).map(
	([group, { color }]): [string, ItemColors] => [
		group,
		{ block: color, words: "#ffffff" },
	],
);
const ofGroups = Object.fromEntries(looks) as Record<TrackGroup, ItemColors>;
const ofCaptions = { block: "#d4a832", words: "#1c1400" };
const ofStickers = { block: "var(--accent)", words: "var(--on-accent)" };

/** What is said, what is written and what is drawn are told apart at a glance. */
export function itemColors(group: TrackGroup, item: TimelineItem): ItemColors {
	if (areCaptions(item)) return ofCaptions;
	return item.stickerAssetPath ? ofStickers : ofGroups[group];
}
