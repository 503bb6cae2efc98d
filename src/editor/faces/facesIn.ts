import type { FaceArea } from "../../../engine/models/faces/findFaces.ts";
import { modelEngine } from "../../native/modelEngine.ts";
import { logWarning } from "../../platform/log/appLog.ts";

/** At a glance no more is seen of a picture. */
export const glancePixels = 256 * 256;

/** What finds faces has to be fetched the first time: best while somebody still chooses. */
export function prepareToFindFaces(): void {
	const empty = new OffscreenCanvas(16, 16);
	empty.getContext("2d");
	modelEngine.calls
		.glanceAtFaces(empty.transferToImageBitmap())
		.catch((error) => logWarning("Nobody can be looked for yet", error));
}

/** Who looks out of a picture, the largest first; nobody when it takes too long to find out. */
export async function facesIn(
	seen: Promise<ImageBitmap>,
	patienceMs = 4000,
): Promise<readonly FaceArea[]> {
	const tooLate = new Promise<[]>((done) => setTimeout(done, patienceMs, []));
	try {
		const found = seen.then((picture) =>
			modelEngine.calls.glanceAtFaces(picture),
		);
		return await Promise.race([found, tooLate]);
	} catch (error) {
		logWarning("Nobody could be looked for", error);
		return [];
	}
}
