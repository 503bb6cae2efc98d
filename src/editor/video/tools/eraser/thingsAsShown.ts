import {
	drawMask,
	type MaskPicture,
	readMask,
} from "../../../../../engine/mask/maskPicture.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { pictureStanding, placeOn, wayBack } from "../../../../ui/standing.ts";
import { lookInto } from "../../../mask/lookInto.ts";
import type { Taps } from "../../../mask/MaskTools.tsx";
import type { Mask, Place } from "../../../mask/mask.ts";
import { TappedThings } from "../../../mask/tappedThings.ts";
import { turnsToUpright } from "../../timeline/canvas/clipStanding.ts";

/**
 * Selects things in a clip's picture by taps. It is looked at as the film shows it: of somebody who
 * lies on their side, models know only a part.
 */
export function thingsAsShown(
	clip: TimelineItem,
	mask: Mask,
	picture: () => Promise<ImageBitmap>,
): Taps {
	const turns = turnsToUpright(clip);
	const shown = { turns, isMirrored: false };
	const filmed = wayBack(shown);
	const maskAsFilmed = (covered: MaskPicture) => {
		if (!turns) return covered;
		const drawn = drawMask(covered).transferToImageBitmap();
		const turned = pictureStanding(drawn, filmed);
		return readMask(turned, turned);
	};
	const maskAsShown = {
		canvas: mask.canvas,
		get isPainted() {
			return mask.isPainted;
		},
		covers: (place: Place) => mask.covers(placeOn(shown, place)),
		add: (covered: MaskPicture) => mask.add(maskAsFilmed(covered)),
		subtract: (covered: MaskPicture) => mask.subtract(maskAsFilmed(covered)),
	};
	const look = lookInto(async () => pictureStanding(await picture(), shown));
	return {
		// The picture changes with the playhead: it is only looked into when something is tapped.
		tap: async (place, ...tap) => {
			const things = new TappedThings(maskAsShown, look, "things");
			const meant = await things.tap(placeOn(filmed, place), ...tap);
			return meant && placeOn(shown, meant);
		},
	};
}
