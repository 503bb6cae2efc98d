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

type Faces = Promise<readonly FaceArea[]>;

/** Who looks out of a picture, the largest first; nobody when that can't be found out. */
export async function facesIn(seen: Promise<ImageBitmap>): Faces {
	try {
		return await modelEngine.calls.glanceAtFaces(await seen);
	} catch (error) {
		logWarning("Nobody could be looked for", error);
		return [];
	}
}

/** Whoever has been found by then: for who has nothing else to wait for. */
export const foundSoon = (faces: Faces, patienceMs = 4000): Faces =>
	Promise.race([
		faces,
		new Promise<[]>((done) => setTimeout(done, patienceMs, [])),
	]);
