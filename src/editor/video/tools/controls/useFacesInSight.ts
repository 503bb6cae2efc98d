import { useEffect, useState } from "react";
import type { Span } from "../../../../../engine/models/faces/faceTrails.ts";
import { readUpright } from "../../../../../engine/photo/file/readPhoto.ts";
import type { FaceBox } from "../../../../../engine/project/engineProject.ts";
import { sourceOffsetAt } from "../../../../../engine/render/timeMap.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import { openLocalFile } from "../../../../platform/files/localFiles.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { useNotifier, useValue } from "../../../../ui/useNotifier.ts";
import {
	type FaceInSight,
	faceBlurConfigOf,
	facesInSight,
	firstGuessedSec,
} from "../../faces/faceChoice.ts";
import { contentOf, followedFaces } from "../../faces/knownFaces.ts";
import { firstLostSec, mayMissSome } from "../../faces/lostFaces.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import { usedSourceSeconds } from "../../timeline/clipSpeed.ts";
import { useEditorSession } from "../../useEditorSession.ts";

interface FacesNow {
	/** Undefined until somebody has looked. */
	faces?: FaceInSight[];
	/** Whether there can't be any more: small ones are found a moment later. */
	areAll: boolean;
	/** There may still come some. */
	isLooking: boolean;
	/** When people are hidden whom nobody has chosen, for they may be the same. */
	guessedSec?: number;
	/** When somebody who is hidden may be seen. */
	lostSec?: number;
	/** Whether there may be people whom nobody has found. */
	areSomeMissed?: boolean;
	/** In the clip's film; photos have no time. */
	timeSec?: number;
	/** Looks again, after that was cancelled or has failed. */
	retry?: () => void;
}

/** The faces of a clip's picture that is in sight; a film's are followed from here on. */
export function useFacesInSight(clip: TimelineItem): FacesNow {
	const { projectFolder, playback, filmFaces } = useEditorSession();
	const [path] = useState(() => new ItemFiles(projectFolder).mediaPath(clip));
	const played = useValue(playback.playhead) - clip.startSec;
	useNotifier(filmFaces);
	const sourceSec =
		clip.trimStartSec +
		sourceOffsetAt(clip, Math.min(Math.max(played, 0), clip.durationSec));
	const [photo, retryPhoto] = usePhotoFaces(clip.isImage ? path : undefined);

	// biome-ignore lint/correctness/useExhaustiveDependencies: from where the tool was opened
	useEffect(
		() => (clip.isImage ? undefined : filmFaces.watch(clip, sourceSec)),
		[filmFaces],
	);

	const config = faceBlurConfigOf(clip);
	if (clip.isImage) {
		const isSame = (box: FaceBox) => (other: FaceBox) =>
			Math.hypot(box.cx - other.cx, box.cy - other.cy) < box.w / 4;
		const faces = photo?.map((box) => ({
			box,
			isBlurred: config?.targetFaces.some(isSame(box)) ?? false,
			isMeantBy: isSame(box),
		}));
		const areAll = faces !== undefined;
		return { faces, areAll, isLooking: !areAll, retry: retryPhoto };
	}
	const content = contentOf(path);
	const followed = followedFaces(content);
	const known = followed.spans.find(
		([from, to]) => from <= sourceSec && sourceSec <= to + 0.05,
	);
	const shown: Span = [
		clip.trimStartSec,
		clip.trimStartSec + usedSourceSeconds(clip),
	];
	return {
		timeSec: sourceSec,
		isLooking: filmFaces.isFollowing(content),
		...(config && {
			guessedSec: firstGuessedSec(followed, config, shown),
			lostSec: firstLostSec(followed, config, shown),
			areSomeMissed: mayMissSome(followed, shown),
		}),
		areAll: known !== undefined && known[1] > sourceSec + 0.2,
		faces: known ? facesInSight(followed, config, sourceSec) : undefined,
		retry: filmFaces.hasGivenUp(content)
			? () => filmFaces.tryAgain()
			: undefined,
	};
}

/** The faces of a photo, and what looks again after that has failed. */
function usePhotoFaces(
	path: string | undefined,
): [faces: FaceBox[] | undefined, retry: (() => void) | undefined] {
	const [faces, setFaces] = useState<FaceBox[]>();
	const [hasFailed, setFailed] = useState(false);
	useEffect(() => {
		if (path === undefined || hasFailed) return;
		const find = async () => {
			const photo = await readUpright(await openLocalFile(path));
			const found = await modelEngine.calls.findFaces(photo);
			// With the hair and the ears.
			const boxes = found.map(({ box: { x, y, width, height } }) => ({
				cx: x + width / 2,
				cy: y + height / 2,
				w: width * 1.15,
				h: height * 1.15,
			}));
			setFaces(boxes);
		};
		find().catch((error) => {
			setFailed(true);
			void handleProcessUiError(error);
		});
	}, [path, hasFailed]);
	return [faces, hasFailed ? () => setFailed(false) : undefined];
}
