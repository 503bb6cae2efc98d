import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import type { Size } from "../../../../engine/render/placement.ts";
import type { JobOwner, RepaintedPart } from "../../../jobs/appJob.ts";
import type { Feature } from "../../../project/feature.ts";
import type { StepEdit } from "../../../project/history/notedSteps.ts";
import type { PhotoHistory } from "../session/photoHistory.ts";
import {
	isLarger,
	isResult,
	keepsPlaces,
	type MadePicture,
	placedOn,
} from "./resultEdit.ts";

interface LateResult {
	feature: Feature;
	picture: MadePicture;
	part?: RepaintedPart;
	/** The photo that it was made of. */
	from?: (JobOwner & { kind: "photo" })["from"];
}

/**
 * What a result does to a photo that has got other steps since it was asked for, and after which
 * step: all of them stay, above all who was hidden by them. Nothing when both don't go together.
 */
export function lateResult(
	history: Pick<PhotoHistory, "current" | "numberOf" | "editsSince">,
	now: Size,
	{ feature, picture, part, from }: LateResult,
): { edit: StepEdit; onto: number } | undefined {
	const { current } = history;
	const number = from ? history.numberOf(from.made) : current;
	// It was taken back, and the photo went another way.
	if (number === undefined) return undefined;
	const edit = placedOn(from ?? now, picture, part);
	// One that was only taken back comes again with what was made of it.
	if (number >= current) return { edit, onto: number };
	const since = history.editsSince(number);
	if (since?.every((edit) => fitsOver(edit, feature, part)))
		return {
			edit: { ...edit, after: number, followedBy: since },
			onto: current,
		};
	if (part && since?.every((edit) => fitsBeneath(edit, part)))
		return { edit: placedOn(now, picture, part), onto: current };
	return undefined;
}

/** Whether an edit of the photo means the same on a result. */
function fitsOver(
	{ collage, retouch = [], shape, texts }: PhotoEdit,
	feature: Feature,
	part?: RepaintedPart,
): boolean {
	// There, everything has another place, or none.
	if (feature === "variations" || (part && isLarger(part)))
		return !collage && !retouch.length && !shape && !texts;
	const isLocal = part && (part.width < 1 || part.height < 1);
	return retouch.every((change) => {
		if (change.kind === "repaint" && change.width >= 1 && change.height >= 1)
			return false;
		// These hold pixels of the photo as it was.
		const isPiece = ["patch", "move", "repaint"].includes(change.kind);
		return !isPiece || isLocal || feature === "enhance";
	});
}

/** Whether a part may lie over the photo after an edit, and hides nothing that it has done. */
const fitsBeneath = (edit: PhotoEdit, part: RepaintedPart): boolean =>
	keepsPlaces(edit) &&
	(isLarger(part) ? !edit.looks.length : isResult(edit) && !edit.looks.length);
