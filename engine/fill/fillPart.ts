import type { People } from "./bystanders.ts";
import { HoledPart } from "./holedPart.ts";

/** A picture that lies over a part of a photo, in the photo's pixels. */
interface PartPicture {
	picture: OffscreenCanvas;
	left: number;
	top: number;
}

/** What fits into the place that a mask covers; nothing when it covers nothing. */
export function fillPart(
	photo: ImageBitmap,
	mask: OffscreenCanvas,
	people?: People,
): PartPicture | undefined {
	const part = HoledPart.under(photo, mask, people);
	if (!part) return undefined;
	const picture = part.fill((context) => context.drawImage(photo, 0, 0));
	return { picture, left: part.hole.left, top: part.hole.top };
}
