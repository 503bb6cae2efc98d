import type { FaceArea } from "../../../../../engine/models/faces/findFaces.ts";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { itemValueAt } from "../keyframes/valuesAtPlayhead.ts";

type Faces = readonly FaceArea[];

/** A face on the canvas, and for which part of a text's time it is there. */
interface SeenFace extends FaceArea {
	share: number;
}

/** Of its box, what a text covers. */
const wordsHigh = 0.72;
const wordsWide = 0.9;
/** They keep so far off the upper and the lower end of the canvas. */
const edgeShare = 0.05;
const stepShare = 0.01;

type Film = Pick<
	ProjectState,
	"videoClips" | "videoOverlayClips" | "textClips"
>;

/**
 * Moves a template's words and stickers up or down where they would lie on somebody's face, as
 * little as it takes or to the opposite end, and not onto anything else that lies over the film.
 * Where `over` names a clip, only those that are seen with it.
 */
export async function wordsOffFaces<Kind extends Film>(
	film: Kind,
	facesOf: (item: TimelineItem) => Promise<Faces>,
	over?: string,
): Promise<Kind> {
	const clips = [...film.videoClips, ...film.videoOverlayClips];
	const place = clips.find(({ clipId }) => clipId === over);
	const texts = film.textClips.filter((text) => !place || meet(text, place));
	const underWords = clips.filter((clip) =>
		texts.some((text) => meet(text, clip)),
	);
	const faces = new Map(
		await Promise.all(
			underWords.map(async (clip) => [clip, await facesOf(clip)] as const),
		),
	);
	const placed = [...film.textClips];
	for (const [at, text] of placed.entries()) {
		if (!texts.includes(text) || text.keyframes.posY?.length) continue;
		const others = [...placed, ...film.videoOverlayClips]
			.filter((other) => other !== text && meet(text, other))
			.map(coveredBy);
		const heads = [...faces].flatMap(([clip, faces]) =>
			meet(text, clip) ? facesSeen(clip, faces, text) : [],
		);
		if (heads.length) placed[at] = moved(text, heads, others);
	}
	return { ...film, textClips: placed };
}

/** For how long both are seen at once. */
const togetherSec = (one: TimelineItem, two: TimelineItem) =>
	Math.min(itemEndSec(one), itemEndSec(two)) -
	Math.max(one.startSec, two.startSec);

const meet = (one: TimelineItem, two: TimelineItem) =>
	togetherSec(one, two) > 0.3;

function coveredBy({ box, lottieAssetPath }: TimelineItem): FaceArea {
	const width = box.sizeW * (lottieAssetPath ? wordsWide : 1);
	const height = box.sizeH * (lottieAssetPath ? wordsHigh : 1);
	return {
		x: box.posX + (box.sizeW - width) / 2,
		y: box.posY + (box.sizeH - height) / 2,
		width,
		height,
	};
}

/** Where on the canvas a clip shows its faces, as the words come and as they go. */
function facesSeen(
	clip: TimelineItem,
	faces: Faces,
	words: TimelineItem,
): SeenFace[] {
	const share = togetherSec(clip, words) / words.durationSec;
	const { cropLeft, cropTop, cropRight, cropBottom, mirrored } =
		clip.canvasTransform;
	const moments = [
		Math.max(clip.startSec, words.startSec),
		Math.min(itemEndSec(clip), itemEndSec(words)),
	];
	return moments.flatMap((timeSec) => {
		const at = (property: string) => itemValueAt(clip, property, timeSec) ?? 0;
		const scale = at("canvasScale");
		const frame =
			clip.isVideoOverlay === undefined
				? {
						x: 0.5 + at("canvasPosX") - scale / 2,
						y: 0.5 + at("canvasPosY") - scale / 2,
						width: scale,
						height: scale,
					}
				: {
						...{ x: clip.box.posX, y: clip.box.posY },
						...{ width: clip.box.sizeW, height: clip.box.sizeH },
					};
		return faces.map((face) => {
			const width = face.width / (cropRight - cropLeft);
			const left = (face.x - cropLeft) / (cropRight - cropLeft);
			return {
				share,
				x: frame.x + frame.width * (mirrored ? 1 - left - width : left),
				y:
					frame.y +
					(frame.height * (face.y - cropTop)) / (cropBottom - cropTop),
				width: frame.width * width,
				height: (frame.height * face.height) / (cropBottom - cropTop),
			};
		});
	});
}

function moved(
	text: TimelineItem,
	faces: readonly SeenFace[],
	others: Faces,
): TimelineItem {
	const before = coveredBy(text);
	const opposite = 1 - before.y - before.height;
	const costAt = (y: number) => {
		const words = { ...before, y };
		const covered = (areas: readonly (FaceArea & Partial<SeenFace>)[]) =>
			areas.reduce(
				(sum, area) => sum + (area.share ?? 1) * shareOn(words, area),
				0,
			);
		// Where a face fills the picture, hair and chin are covered before eyes and mouth.
		return (
			covered(faces.map(withHair)) +
			2 * covered(faces) +
			2 * covered(faces.map(eyesToMouth)) +
			8 * covered(others) +
			0.2 * Math.min(Math.abs(y - before.y), 0.05 + Math.abs(y - opposite))
		);
	};
	let best = before.y;
	let least = costAt(best);
	for (let y = edgeShare; y <= 1 - edgeShare - before.height; y += stepShare) {
		const cost = costAt(y);
		if (cost < least) [best, least] = [y, cost];
	}
	const { box } = text;
	return { ...text, box: { ...box, posY: box.posY + best - before.y } };
}

const withHair = ({ x, y, width, height, share }: SeenFace): SeenFace => ({
	share,
	x: x - 0.15 * width,
	y: y - 0.4 * height,
	width: 1.3 * width,
	height: 1.55 * height,
});

const eyesToMouth = ({ x, y, width, height, share }: SeenFace): SeenFace => ({
	share,
	x: x + 0.1 * width,
	y: y + 0.2 * height,
	width: 0.8 * width,
	height: 0.65 * height,
});

/** Which part of one area lies on another. */
function shareOn(one: FaceArea, two: FaceArea): number {
	const wide =
		Math.min(one.x + one.width, two.x + two.width) - Math.max(one.x, two.x);
	const high =
		Math.min(one.y + one.height, two.y + two.height) - Math.max(one.y, two.y);
	return wide > 0 && high > 0 ? (wide * high) / (one.width * one.height) : 0;
}
