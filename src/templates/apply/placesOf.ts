import type { TemplateProject } from "../../../protocol/templates/templateProject.ts";
import { audioDisplayName } from "../snapshot/audioDisplayName.ts";
import { listTemplateSlots } from "../snapshot/slotFill.ts";
import type { TemplateApplyRecord } from "./applyRecord.ts";

type Places = Pick<TemplateApplyRecord, "slots" | "textSlots" | "audioSlots">;

/** All that can be changed of a template, as it is before anybody does. */
export const placesOf = (template: TemplateProject): Places => ({
	slots: listTemplateSlots(template),
	textSlots: template.lottieConfigs
		.filter(({ isReplaceable }) => isReplaceable)
		.map(({ overlayId, lottieAssetPath, text }) => ({
			slotOverlayId: overlayId,
			lottieAssetPath,
			defaultText: text,
			isVisible: true,
		})),
	audioSlots: template.audioClips.map(({ clipId, slotInfo }) => ({
		clipId,
		defaultAssetUrl: slotInfo?.assetUrl ?? "",
		defaultName: audioDisplayName(slotInfo?.assetUrl ?? ""),
	})),
});

/** A record with the places, too, that could not be read; its film tells what is in them. */
export function withAllPlaces(
	record: TemplateApplyRecord,
	template: TemplateProject,
): TemplateApplyRecord {
	const { slots, textSlots, audioSlots } = placesOf(template);
	const known = <T, K extends keyof T>(places: readonly T[], key: K) => {
		const byId = new Map(places.map((place) => [place[key], place]));
		return (place: T) => byId.get(place[key]) ?? place;
	};
	return {
		...record,
		slots: slots.map(known(record.slots, "slotClipId")),
		textSlots: textSlots.map(known(record.textSlots, "slotOverlayId")),
		audioSlots: audioSlots.map(known(record.audioSlots, "clipId")),
	};
}
