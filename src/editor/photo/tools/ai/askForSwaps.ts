import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import type { PhotoEdit } from "../../../../../engine/photo/photoEdit.ts";
import { askForPhoto } from "../../serverJobs/askForPhoto.ts";
import { madeResults } from "../../serverJobs/madeResults.ts";
import { drawSheet } from "../../serverJobs/sheet.ts";
import type { PhotoSession } from "../../session/photoSession.ts";
import { faceMask } from "./personMasks.ts";

const route = "/image/faceSwap";

/** Somebody in the photo, and the portrait of whose face they get. */
export interface Swap {
	face: FoundFace;
	other: File;
}

/**
 * Has the server give people other faces, all in one job. Whoever has tried others and comes back
 * to these has paid for them.
 */
export async function askForSwaps(
	session: PhotoSession,
	swaps: readonly Swap[],
): Promise<PhotoEdit | undefined> {
	const made = madeResults(session, route);
	const names = await Promise.all(
		swaps.map(
			async ({ face: { box }, other }) =>
				`${box.x} ${box.y} ${await digestOf(other)}`,
		),
	);
	const id = names.sort().join();
	const known = made.get(id);
	if (known) return known;
	const masks = swaps.map(({ face }) => faceMask(session, face));
	const [mask, second] = masks;
	const edit = await askForPhoto(session, {
		feature: "faceSwap",
		route,
		options: second ? { people: swaps.length } : {},
		files: { face: await portraitsIn(swaps) },
		repaint: second ? { masks } : { mask },
	});
	if (edit) made.set(id, edit);
	return edit;
}

/** Each stands where the one does who gets that face. */
async function portraitsIn(swaps: readonly Swap[]): Promise<File> {
	const [first, second] = swaps;
	if (first && !second) return first.other;
	const portraits = await Promise.all(
		swaps.map(({ other }) => createImageBitmap(other)),
	);
	return drawSheet("face.jpeg", swaps.length, (context, at, side) => {
		const portrait = portraits[at] as ImageBitmap;
		context.drawImage(portrait, 0, 0, side, side);
		portrait.close();
	});
}

/** The same for the same picture, however a phone names it. */
async function digestOf(picture: File): Promise<string> {
	const digest = await crypto.subtle.digest("SHA-256", await picture.bytes());
	return new Uint8Array(digest).join();
}
