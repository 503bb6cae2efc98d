import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { clipPictureAt } from "../../clipJobs/byPhone/changePictures.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import type { FilmText } from "./textsInFilm.ts";

/** So much around a line belongs to it, such as a bar, by its height. */
const aroundHeights = 0.5;

/** A clip's picture with the texts that it only shows a little earlier or later. */
export async function withAllTexts(
	session: EditorSession,
	clip: TimelineItem,
	seen: HTMLCanvasElement,
	texts: readonly FilmText[],
): Promise<HTMLCanvasElement> {
	if (texts.every(({ shownSec }) => shownSec === undefined)) return seen;
	const { width, height } = seen;
	const all = Object.assign(document.createElement("canvas"), {
		width,
		height,
	});
	const context = all.getContext("2d") as CanvasRenderingContext2D;
	context.drawImage(seen, 0, 0);
	for (const { shownSec, corners } of texts) {
		if (shownSec === undefined) continue;
		const picture = await clipPictureAt(session, clip, shownSec);
		const [x, y] = [
			corners.map((corner) => corner.x * width),
			corners.map((corner) => corner.y * height),
		];
		const [left, top] = [Math.min(...x), Math.min(...y)];
		const [across, down] = [Math.max(...x) - left, Math.max(...y) - top];
		const beside = aroundHeights * Math.min(across, down);
		context.save();
		context.beginPath();
		context.rect(
			left - beside,
			top - beside,
			across + 2 * beside,
			down + 2 * beside,
		);
		context.clip();
		context.drawImage(picture, 0, 0, width, height);
		context.restore();
		picture.close();
	}
	return all;
}
