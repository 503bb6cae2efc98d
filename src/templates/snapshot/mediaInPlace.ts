import type { CropFields } from "../../../engine/protocol/stack.ts";
import { wholePicture } from "../../../engine/render/placement.ts";
import type { TemplateClip } from "../../../protocol/templates/templateProject.ts";
import { centerCropForAspect } from "../../editor/crop/centerCropForAspect.ts";
import {
	longestPhotoSec,
	photoFps,
} from "../../editor/video/timeline/edits/replaceMedia.ts";
import { sameLengthSec } from "../../editor/video/timeline/times/filmPart.ts";
import type { StoredMap } from "../../project/storedFields.ts";
import {
	type PickedImageAsset,
	type PickedVideoAsset,
	sourceSecFor,
} from "./slotFill.ts";
import { TemplateApplyException } from "./templateApplyException.ts";

/** What a place shows of what the user has put there, cut to its shape. */
export function mediaInPlace(
	clip: TemplateClip,
	picked: PickedVideoAsset | PickedImageAsset | undefined,
	aspect: number,
): StoredMap {
	const { clipId } = clip;
	if (!picked)
		throw new TemplateApplyException(
			"missingSlotFill",
			`Replaceable slot "${clipId}" has no matching fill.`,
			clipId,
		);
	const media = {
		sourceWidth: picked.width,
		sourceHeight: picked.height,
		...centerCropForAspect(picked.width, picked.height, aspect),
		...cropOf(picked),
	};
	if (picked.type === "image")
		return {
			...media,
			isImage: true,
			contentDurationSec: longestPhotoSec,
			fps: photoFps,
			audioVolume: 0,
		};
	const least = sourceSecFor(clip);
	if (picked.durationSec < least - sameLengthSec)
		throw new TemplateApplyException(
			"videoTooShort",
			`User video for slot "${clipId}" is ${picked.durationSec}s; slot requires at least ${least}s.`,
			clipId,
		);
	return {
		...media,
		contentDurationSec: picked.durationSec,
		fps: picked.fps,
		// What is shown must be there up to its end.
		trimStartSec: Math.max(
			0,
			Math.min(picked.trimStartSec, picked.durationSec - least),
		),
		audioVolume: Math.round(picked.volume * 100),
	};
}

/** What is heard in the place of a sound: the template's own from where it begins there, or another one. */
export function soundInPlace(
	{ slotInfo, trimStartSec: beginsSec = 0, durationSec }: TemplateClip,
	other?: string,
) {
	const trimStartSec = other ? 0 : beginsSec;
	return {
		audioFilePath: other || slotInfo?.assetUrl,
		trimStartSec,
		contentDurationSec: trimStartSec + durationSec,
	};
}

/** The user's own, where they have chosen one. */
function cropOf({
	cropRect,
}: PickedVideoAsset | PickedImageAsset): CropFields | undefined {
	if (!cropRect) return undefined;
	const [cropLeft, cropTop, cropRight, cropBottom] = cropRect;
	const isPart =
		cropLeft >= 0 &&
		cropTop >= 0 &&
		cropRight <= 1 &&
		cropBottom <= 1 &&
		cropLeft < cropRight &&
		cropTop < cropBottom;
	return isPart ? { cropLeft, cropTop, cropRight, cropBottom } : wholePicture;
}
