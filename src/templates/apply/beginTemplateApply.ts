import type { TemplateModel } from "../../../protocol/templates/templates.ts";
import { templateFacts } from "../../../protocol/templates/templates.ts";
import { foundSoon } from "../../editor/faces/facesIn.ts";
import { copyLocalFolders } from "../../platform/files/localFolders.ts";
import { clipVersionFolder } from "../../project/clips/clipFiles.ts";
import {
	createProjectFolder,
	deleteProjectFolder,
	newProjectFolder,
} from "../../project/folders/projectFolders.ts";
import { noteFirstStep } from "../../project/history/noteFirstStep.ts";
import { snapshotProjectDocument } from "../../project/projectDocument.ts";
import type { StoredMap } from "../../project/storedFields.ts";
import { handleProcessUiError } from "../../ui/process/processUi.ts";
import { filmIdsOf } from "../snapshot/instantiateTemplate.ts";
import { type AiPlace, priceOfPlace, toBeDrawn } from "./aiPlaces.ts";
import {
	changeTemplateApplyRecord,
	listedFacts,
	saveTemplateApplyRecord,
	type TemplateApplyRecord,
} from "./applyRecord.ts";
import {
	assetFor,
	filledFilm,
	type StoredPick,
	storeFixedMedia,
} from "./filledFilm.ts";
import { orderAiEdit } from "./orderAiEdit.ts";
import { type PhotoFilmer, pickForModel } from "./pickForModel.ts";
import { placesOf } from "./placesOf.ts";

const inMaking = new Map<string, Promise<void>>();

/** Whoever opens a filled template waits until its film is there; fails when it can't be made. */
export async function whenTemplateIsFilled(
	projectFolder: string,
): Promise<void> {
	await inMaking.get(projectFolder);
}

interface ApplyInMaking {
	/** Its film can be opened at once. */
	applyId: string;
	/** Fails when something can't be used; nothing of it stays then. */
	made: Promise<void>;
}

/**
 * Makes a film out of a template and what the user has picked for its places, by their clips.
 */
export function beginTemplateApply(
	template: TemplateModel,
	picks: ReadonlyMap<string, StoredPick>,
	engine: PhotoFilmer,
	/** Made anew for what the user has agreed to pay. */
	aiPlaces: readonly AiPlace[] = [],
): ApplyInMaking {
	const folder = newProjectFolder();
	const applyId = folder.split("/")[1] as string;
	const made = fill(folder, applyId, template, picks, engine, aiPlaces)
		.catch(async (error) => {
			await deleteProjectFolder(folder);
			throw error;
		})
		.finally(() => inMaking.delete(folder));
	inMaking.set(folder, made);
	made.catch(() => {});
	return { applyId, made };
}

async function fill(
	folder: string,
	applyId: string,
	template: TemplateModel,
	picks: ReadonlyMap<string, StoredPick>,
	engine: PhotoFilmer,
	aiPlaces: readonly AiPlace[],
): Promise<void> {
	const { snapshot } = template;
	const { clips } = filmIdsOf(snapshot);
	const stored = new Map<string, StoredPick>();
	const places = placesOf(snapshot);
	const picked = places.slots.flatMap(({ slotClipId }) => {
		const pick = picks.get(slotClipId);
		const clipId = clips.get(slotClipId) as string;
		const own = clipVersionFolder(clipId, 0, folder);
		return pick ? { slotClipId, clipId, pick, own } : [];
	});
	await copyLocalFolders(picked.map(({ pick, own }) => [pick.folder, own]));
	const storing = picked.map(async ({ slotClipId, clipId, pick, own }) => {
		const path = own + pick.path.slice(pick.folder.length);
		const place = aiPlaces.find((it) => it.slotClipId === slotClipId);
		const copy = { ...pick, folder: own, path };
		stored.set(clipId, await pickForModel(place, copy, engine));
	});
	await Promise.all([
		...storing,
		storeFixedMedia(folder, snapshot, clips, engine),
	]);
	// Only now there is nothing else to wait for: most answers have come meanwhile.
	for (const [clipId, pick] of stored)
		stored.set(clipId, { ...pick, faces: foundSoon(pick.faces) });
	const slots = await Promise.all(
		places.slots.map(async (slot) => {
			const pick = stored.get(clips.get(slot.slotClipId) ?? "");
			const { slotClipId } = slot;
			return pick
				? { ...slot, pickedAsset: await assetFor(snapshot, slotClipId, pick) }
				: slot;
		}),
	);
	const record: TemplateApplyRecord = {
		applyId,
		templateId: template.id,
		templateName: template.name,
		templateSnapshot: snapshot as unknown as StoredMap,
		thumbnailR2Url: template.thumbnailR2Url ?? undefined,
		authorUserId: template.authorUserId ?? undefined,
		...places,
		slots,
		aiJobs: Object.fromEntries(
			aiPlaces
				.filter(({ style, slotClipId }) => style && picks.has(slotClipId))
				.map(({ slotClipId }) => [slotClipId, toBeDrawn]),
		),
		status: "ready",
		notified: false,
	};
	const film = await filledFilm(folder, snapshot, record, {
		versions: new Map(),
		facesOf: async ({ clipId }) => (await stored.get(clipId)?.faces) ?? [],
		infoOf: (clipId) => stored.get(clipId)?.info,
	});
	await Promise.all([
		noteFirstStep(folder, snapshotProjectDocument(film, "template")),
		saveTemplateApplyRecord(record),
	]);
	// Lists show it from now on: a page that was closed before leaves them nothing that can't be opened.
	await createProjectFolder(
		{
			...listedFacts(record),
			name: template.name,
			durationsec: templateFacts(snapshot).totalDurationSec,
		},
		folder,
	);
	try {
		for (const place of aiPlaces) {
			const { slotClipId } = place;
			const slot = slots.find((slot) => slot.slotClipId === slotClipId);
			const clip = [...film.videoClips, ...film.videoOverlayClips].find(
				({ clipId }) => clipId === clips.get(slotClipId),
			);
			if (!clip || slot?.pickedAsset?.type !== "video") continue;
			const job = await orderAiEdit(folder, clip, place, priceOfPlace(place));
			// At once: whoever puts something else there calls it off.
			if (job)
				await changeTemplateApplyRecord(applyId, ({ aiJobs }) => ({
					aiJobs: { ...aiJobs, [slotClipId]: job },
				}));
		}
	} catch (error) {
		// The film is there all the same.
		void handleProcessUiError(error);
	}
}
