import type { TemplateProject } from "../../../protocol/templates/templateProject.ts";
import {
	englishName,
	itemFiles,
	itemId,
} from "../../content/catalog/catalogItem.ts";
import {
	pickSections,
	readCatalog,
} from "../../content/catalog/readCatalog.ts";
import { priceFor } from "../../jobs/priceFor.ts";
import { whoDoes } from "../../jobs/whoDoes.ts";
import {
	drawnSections,
	pastSection,
	styleCatalog,
} from "../../media/style/restyleMedia.ts";
import { listTemplateSlots, neededSecOf } from "../snapshot/slotFill.ts";

export const aiRoute = "/video/edit";
/** Models film no more at once. */
const longestSec = 8;
/** Cutting between pictures may have left some more in the author's clip. */
const mostSec = 8.25;

/** Stands among the server's jobs for a place that the phone has still to draw in its style. */
export const toBeDrawn = "phone";

/** A place whose clip the template's author has had made anew: so is whatever is put there. */
export interface AiPlace {
	slotClipId: string;
	/** What a model is asked for, or the name of a style. */
	prompt: string;
	/** The shader of a style that phones draw themselves. */
	style?: string;
	/** So much is paid where a model does it. */
	seconds: number;
}

export async function aiPlacesOf(
	template: TemplateProject,
): Promise<readonly AiPlace[]> {
	const slots = listTemplateSlots(template).filter(({ isAiEdit }) => isAiEdit);
	if (!slots.length) return [];
	const { sections } = await readCatalog(styleCatalog);
	const styles = pickSections(sections, [
		...drawnSections,
		pastSection,
	]).flatMap(({ items }) => items);
	const clips = [...template.videoClips, ...template.videoOverlayClips];
	return slots.flatMap(({ slotClipId }) => {
		const clip = clips.find(({ clipId }) => clipId === slotClipId);
		const prompt = clip?.lastAiEditPrompt ?? "";
		// Films that began on the page of styles know theirs by its id.
		const drawn = styles.find((item) =>
			[englishName(item), itemId(item)].includes(prompt),
		);
		const style = drawn && itemFiles(drawn)[0];
		const neededSec = neededSecOf(template, slotClipId);
		if (!style && neededSec > mostSec) return [];
		const seconds = Math.min(longestSec, neededSec);
		return { slotClipId, prompt, style, seconds };
	});
}

/** Whether somebody can film it anew, now. */
export const isForModel = ({ style }: AiPlace): boolean =>
	!style && whoDoes(aiRoute) !== undefined;

/** Whether what is put there is made anew at all. */
export const isMadeAnew = (place: AiPlace): boolean =>
	!!place.style || isForModel(place);

/** In credits; what the phone draws is free. */
export const priceOfPlace = ({ style, seconds }: AiPlace): number =>
	style ? 0 : priceFor(aiRoute, seconds);
