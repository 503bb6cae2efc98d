import type { FoundText } from "../../../../../engine/models/letters/findTexts.ts";
import {
	isInside,
	middleOf,
} from "../../../../../engine/models/letters/textLines.ts";
import type { OnLoading } from "../../../../../engine/models/models.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { clipPictureAt } from "../../clipJobs/byPhone/changePictures.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { textsAsShown } from "./textsAsShown.ts";

/** When else a film is looked at, in seconds from the picture that is seen. */
const besideSec = [-0.6, -0.4, -0.2, 0.2, 0.4, 0.6];
/** From there on two lines are equally long. */
const sameLength = 0.95;

export interface FilmText extends FoundText {
	/** When the clip shows it, in seconds from its start, where its seen picture doesn't yet. */
	shownSec?: number;
}

/**
 * The lines of text in a clip's picture. Letters may be as light as what is behind them. Those that
 * lie over the film stay while that goes on, and stand out from several pictures in one.
 */
export async function textsInFilm(
	session: EditorSession,
	clip: TimelineItem,
	seen: HTMLCanvasElement,
	/** When that is in the film. */
	seenSec: number,
	onProgress?: OnLoading,
): Promise<FilmText[]> {
	const playedSec = seenSec - clip.startSec;
	const findTexts = textsAsShown(clip);
	const texts = await findTexts(await createImageBitmap(seen), onProgress);
	const all = new OffscreenCanvas(seen.width, seen.height);
	const context = all.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(seen, 0, 0);
	let count = 1;
	const times = besideSec
		.map((beside) => playedSec + beside)
		.filter((sec) => sec >= 0 && sec <= clip.durationSec);
	for (const sec of times) {
		const picture = await clipPictureAt(session, clip, sec);
		// Each counts as much as all others.
		context.globalAlpha = 1 / ++count;
		context.drawImage(picture, 0, 0, all.width, all.height);
		picture.close();
	}
	const lasting = all.transferToImageBitmap();
	const found = joined(texts, await findTexts(lasting, onProgress, "pictures"));
	const missing = found.filter(
		(text) => text.letters && !texts.some((other) => isSame(text, other)),
	);
	if (!missing.length) return found;
	const away = (sec: number) => Math.abs(sec - playedSec);
	const shown = new Map<FoundText, number>();
	for (const sec of times.toSorted((a, b) => away(a) - away(b))) {
		const there = await findTexts(await clipPictureAt(session, clip, sec));
		for (const text of missing)
			if (!shown.has(text) && there.some((other) => isSame(text, other)))
				shown.set(text, sec);
		if (shown.size === missing.length) break;
	}
	return found.map((text) => {
		const shownSec = shown.get(text);
		return shownSec === undefined ? text : { ...text, shownSec };
	});
}

/** Lasting lines take the place of those that are less clear, or only a part of them. */
function joined(
	texts: readonly FoundText[],
	lasting: readonly FoundText[],
): FoundText[] {
	let all = [...texts];
	for (const text of lasting) {
		if (!text.letters) continue;
		const same = all.filter((other) => isSame(text, other));
		const isKnown = same.some(
			(other) => other.letters && lengthOf(other) > sameLength * lengthOf(text),
		);
		if (!isKnown) all = [...all.filter((other) => !same.includes(other)), text];
	}
	return all;
}

const isSame = (text: FoundText, other: FoundText) =>
	isInside(middleOf(other.corners), text) ||
	isInside(middleOf(text.corners), other);

const lengthOf = ({ corners: [from, to] }: FoundText) =>
	from && to ? Math.hypot(to.x - from.x, to.y - from.y) : 0;
