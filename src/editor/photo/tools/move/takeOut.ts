import type { Move } from "../../../../../engine/photo/retouch/move.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { UserMessageError } from "../../../../ui/process/uiErrors.ts";
import type { Mask } from "../../../mask/mask.ts";
import type { TappedThings } from "../../../mask/tappedThings.ts";
import { storeMask } from "../../mask/storeMask.ts";
import type { PhotoSession } from "../../session/photoSession.ts";
import { selectedThing } from "./selectedThing.ts";
import type { Thing } from "./ThingLayer.tsx";

/** A thing that has left its place, and what an edit has to know to put it elsewhere. */
export interface TakenOut extends Thing {
	files: Pick<Move, "mask" | "hole">;
	/** People may see that it has left its place: they hear of it before they keep it. */
	isDoubtful: boolean;
}

/** Takes what is selected out of the photo, and finds out what was behind. */
export async function takeOut(
	session: PhotoSession,
	mask: Mask,
	taps: TappedThings,
): Promise<TakenOut | undefined> {
	const { middle, isBackground } = selectedThing(mask);
	if (isBackground) {
		mask.undo();
		throw new UserMessageError(appStrings.tapThing);
	}
	const path = await storeMask(session, mask);
	if (!path) return undefined;
	const filling = await session.fill(path, await taps.surroundings());
	if (!filling) return undefined;
	const { patch: hole, isPoor } = filling;
	const picture = await session.picture({
		looks: [],
		retouch: [{ kind: "cut", mask: path, behind: { hole } }],
	});
	return { picture, middle, files: { mask: path, hole }, isDoubtful: isPoor };
}
