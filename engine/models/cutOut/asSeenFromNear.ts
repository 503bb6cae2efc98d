import { shareOf, sureness } from "../../mask/parts/sureness.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";

/** How sure an outline may be of a place, and how much it counts beside that whether people are seen there. */
const [mostOutlined, peopleWeight] = [5, 1.5];

/** Outlines take in posters behind people, and leave out their dark hair: many looks from nearby know better. */
export function asSeenFromNear<Mask extends RoughMask>(
	outlined: Mask,
	people: RoughMask,
): Mask {
	const likeness = stretch(people.shares, people, outlined);
	const shares = outlined.shares.map((share, at) => {
		const sure = sureness(share);
		const counted = Math.min(mostOutlined, Math.max(-mostOutlined, sure));
		return shareOf(counted + peopleWeight * sureness(likeness[at] as number));
	});
	return { ...outlined, shares };
}
