import { appStrings } from "../../../l10n/appStrings.ts";
import type { IconName } from "../../../ui/icons/drawings.ts";
import type { TrackGroup } from "../timeline/trackGroups.ts";

interface GroupLook {
	icon: IconName;
	label: () => string;
	/** Of its blocks; white text stands out on all of them. */
	color: string;
}

export const groupLooks: Record<TrackGroup, GroupLook> = {
	videoOverlay: {
		icon: "videoOverlayTrack",
		label: () => appStrings.overlay,
		color: "#5b2c77",
	},
	audio: { icon: "audio", label: () => appStrings.audio, color: "#1b3370" },
	text: { icon: "text", label: () => appStrings.text, color: "#1c684d" },
	effects: {
		icon: "videoEffect",
		label: () => appStrings.effects,
		color: "#772c3e",
	},
	filters: {
		icon: "filters",
		label: () => appStrings.filters,
		color: "#2c5477",
	},
};
