import { importMedia } from "../../editor/video/media/mediaImports.ts";
import { probeVideoMeta } from "../../media/probeVideoMeta.ts";
import { activeCompositorEngine } from "../../native/compositorEngine.ts";
import { localBase } from "../../platform/files/localFiles.ts";
import {
	deleteLocalFolder,
	listLocalFolders,
} from "../../platform/files/localFolders.ts";
import { startGates } from "../../platform/startGates.ts";
import { extensionOf, newTime } from "../../project/folders/projectFolders.ts";
import type { PickedClip } from "./filling.ts";

const allPicked = "cache/picked/";
const dayMs = 24 * 3600_000;

/** What was picked lies here until a film is made of it. */
export class PickedFiles {
	readonly #folder = `${allPicked}${newTime()}/`;

	constructor() {
		deleteForgotten();
	}

	/** Takes in a file, which is copied meanwhile, and measures it. */
	async store(file: File): Promise<PickedClip> {
		const path = `${this.#folder}${newTime()}${extensionOf(file.name)}`;
		await importMedia(path, file);
		return { path, durationSec: await lengthOf(path, file) };
	}

	delete(): Promise<void> {
		return deleteLocalFolder(this.#folder);
	}
}

/** Of pages that were closed while somebody was choosing. */
function deleteForgotten(): void {
	for (const folder of listLocalFolders(allPicked)) {
		const age = Date.now() - Number(/(\d+)\/$/.exec(folder)?.[1]);
		if (age > dayMs) void deleteLocalFolder(folder);
	}
}

async function lengthOf(path: string, file: File): Promise<number | undefined> {
	await startGates.engine.whenInitGateDone();
	const engine = activeCompositorEngine();
	await engine?.initialize();
	const probed = await engine
		?.compositorProbe(localBase + path)
		.catch(() => undefined);
	if (probed) return probed.duration || undefined;
	if (file.type.startsWith("image/")) return undefined;
	// It is converted before it is used; what can't be is refused then, with the reason.
	const info = await probeVideoMeta(path).catch(() => undefined);
	return info?.durationSec;
}
