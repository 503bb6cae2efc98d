import { useEffect, useState } from "react";
import type { FacesToHide } from "../../../../../engine/models/faces/chooseFaces.ts";
import type { FaceArea } from "../../../../../engine/models/faces/findFaces.ts";
import {
	turnedBack,
	turnedBitmap,
} from "../../../../../engine/models/faces/turnedPictures.ts";
import type { Span } from "../../../../../engine/models/filmFaces/faceTrails.ts";
import type { FaceBox } from "../../../../../engine/protocol/faceBlur.ts";
import type { Area } from "../../../../../engine/render/placement.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import {
	faceBlurConfigOf,
	isEverybody,
	type PointedFace,
} from "../../../../project/clips/faceBlurConfig.ts";
import {
	isPicture,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { useNotifier, useValue } from "../../../../ui/useNotifier.ts";
import { doubtInHeads, pixelsForHeads } from "../../../faces/doubtInHeads.ts";
import { headAt } from "../../../faces/headAt.ts";
import {
	type FaceInSight,
	facesInSight,
	firstGuessedSec,
} from "../../faces/faceChoice.ts";
import { facesKey, followedFaces } from "../../faces/knownFaces.ts";
import { firstLostSec, mayMissSome } from "../../faces/lostFaces.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import { turnsForFaces } from "../../timeline/goesAlong/hiddenFaces.ts";
import { usedSourceSeconds } from "../../timeline/times/clipSpeed.ts";
import { sourceSecAt } from "../../timeline/times/filmPart.ts";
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
	/** What the user had better look at in a photo. */
	doubt?: string;
	/** Somebody in a photo whom nobody has found, and who is pointed at. */
	headAt?: (place: { x: number; y: number }) => FaceInSight;
	/** Looks again, after that was cancelled or has failed. */
	retry?: () => void;
}

/** The faces of a clip's picture that is in sight; a film's are followed from here on. */
export function useFacesInSight(clip: TimelineItem): FacesNow {
	const { projectFolder, playback, filmFaces } = useEditorSession();
	const [path] = useState(() => new ItemFiles(projectFolder).mediaPath(clip));
	const played = useValue(playback.playhead) - clip.startSec;
	useNotifier(filmFaces);
	const sourceSec = sourceSecAt(
		clip,
		Math.min(Math.max(played, 0), clip.durationSec),
	);
	const isPhoto = isPicture(clip);
	const [photo, retryPhoto] = usePhotoFaces(
		isPhoto ? path : undefined,
		turnsForFaces(clip),
	);

	const content = facesKey(clip, path);
	// biome-ignore lint/correctness/useExhaustiveDependencies: from where the tool was opened
	useEffect(
		() => (isPhoto ? undefined : filmFaces.watch(clip, sourceSec)),
		[filmFaces, content],
	);

	const config = faceBlurConfigOf(clip);
	if (isPhoto)
		return {
			...(photo && facesInPhoto(clip, photo)),
			isLooking: photo === undefined,
			areAll: photo !== undefined && !photo.faceless.length,
			retry: retryPhoto,
		};
	const followed = followedFaces(content);
	const known = followed.spans.find(
		([from, to]) => from <= sourceSec && sourceSec <= to + 0.05,
	);
	const startSec = sourceSecAt(clip, 0);
	const shown: Span = [startSec, startSec + usedSourceSeconds(clip)];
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

/** Who was found in a photo, and whom the user has pointed at besides. */
function facesInPhoto(clip: TimelineItem, found: FacesInPhoto) {
	const { targetFaces: chosen = [] } = faceBlurConfigOf(clip) ?? {};
	const areAllChosen = chosen.some(isEverybody);
	const isSame = (box: FaceBox) => (other: PointedFace) =>
		!isEverybody(other) &&
		Math.hypot(box.cx - other.cx, box.cy - other.cy) < box.w / 4;
	const inSight = (box: FaceBox): FaceInSight => ({
		box,
		isBlurred: areAllChosen || chosen.some(isSame(box)),
		isMeantBy: isSame(box),
	});
	const { turns } = found;
	const boxOf = ({ x, y, width, height }: FaceArea): FaceBox =>
		turnedBack(
			{ cx: x + width / 2, cy: y + height / 2, w: width, h: height },
			turns,
		);
	const boxes = found.faces.map(boxOf);
	const others = chosen.filter(
		(face) => !isEverybody(face) && !boxes.some((box) => isSame(box)(face)),
	);
	const taken = clip.sourceWidth / clip.sourceHeight || 1;
	const ratio = turns % 2 ? 1 / taken : taken;
	const headOf = ({ left, top, width }: Area) => {
		const x = left + width / 2;
		const { height } = headAt({ x, y: top }, found, ratio);
		return boxOf(headAt({ x, y: top + height / 2 }, found, ratio));
	};
	// Whoever shows no face is hidden, too, as long as all are.
	const guessed = areAllChosen ? found.faceless.map(headOf) : [];
	return {
		faces: [...boxes, ...others, ...guessed].map(inSight),
		doubt: doubtInHeads(found),
		headAt: ({ x, y }: { x: number; y: number }) => {
			const { cx, cy } = turnedBack({ cx: x, cy: y, w: 0, h: 0 }, 4 - turns);
			return inSight(boxOf(headAt({ x: cx, y: cy }, found, ratio)));
		},
	};
}

/** Who was found in a photo that was turned clockwise by so many quarters. */
interface FacesInPhoto extends FacesToHide {
	turns: number;
}

/** All whom somebody may want to hide in a photo, and what looks again after that has failed. */
function usePhotoFaces(
	path: string | undefined,
	turns: number,
): [found: FacesInPhoto | undefined, retry: (() => void) | undefined] {
	const { engine } = useEditorSession();
	const [found, setFound] = useState<FacesInPhoto>();
	const [hasFailed, setFailed] = useState(false);
	useEffect(() => {
		if (path === undefined || hasFailed) return;
		const find = async (turns: number): Promise<FacesInPhoto> => {
			const photo = await engine.pictureAt(path, 0, pixelsForHeads);
			const seen = turnedBitmap(photo, turns);
			return { ...(await modelEngine.calls.facesToHide(seen)), turns };
		};
		const findEitherWay = async () => {
			const found = await find(turns);
			// It may also have been turned on its side on purpose.
			return turns && !found.faces.length ? await find(0) : found;
		};
		findEitherWay().then(setFound, (error) => {
			setFailed(true);
			void handleProcessUiError(error);
		});
	}, [engine, path, turns, hasFailed]);
	return [found, hasFailed ? () => setFailed(false) : undefined];
}
