import { facesIn, glancePixels } from "../../editor/faces/facesIn.ts";
import { PickedClipError } from "../../editor/video/media/pickedClipError.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { readyCompositorEngine } from "../../native/compositorEngine.ts";
import { localFileExists } from "../../platform/files/localFiles.ts";
import {
	deleteLocalFolder,
	listLocalFolders,
} from "../../platform/files/localFolders.ts";
import {
	deleteUnfinishedProjects,
	newTime,
} from "../../project/folders/projectFolders.ts";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { type StoredPick, storePick } from "../apply/filledFilm.ts";
import type { PickedClip } from "./filling.ts";

const allPicked = "cache/picked/";
const dayMs = 24 * 3600_000;

/** More would keep faces from being looked for in the first ones, and phones have few decoders. */
const filesAtOnce = 3;

/** Everything that was picked, for a page that goes on with it. */
export interface PackedFiles {
	folder: string;
	picks: Omit<StoredPick, "faces">[];
}

/** What was picked lies here until a film is made of it. */
export class PickedFiles {
	#folder = `${allPicked}${newTime()}/`;
	readonly #picks = new Map<PickedClip, StoredPick>();

	constructor() {
		deleteForgotten();
	}

	pack(clips: readonly PickedClip[]): PackedFiles {
		const picks = clips.flatMap((clip) => this.#picks.get(clip) ?? []);
		return {
			folder: this.#folder,
			picks: picks.map(({ faces: _, ...pick }) => pick),
		};
	}

	/** Gives them in the same order; nothing when they have been deleted meanwhile. */
	async unpack({ folder, picks }: PackedFiles): Promise<PickedClip[]> {
		if (!picks.every(({ path }) => localFileExists(path))) return [];
		const engine = await readyCompositorEngine();
		this.#folder = folder;
		return picks.map((pick) => {
			const picture = engine.pictureAt(pick.path, 0, glancePixels);
			return this.#clipOf({ ...pick, faces: facesIn(picture) });
		});
	}

	/** Takes in files, which are copied meanwhile; tells of those that can't be used. */
	async store(files: readonly File[]): Promise<PickedClip[]> {
		const engine = await readyCompositorEngine();
		const refusals: PickedClipError[] = [];
		const storing: Promise<StoredPick | undefined>[] = [];
		const waiting = [...files];
		const storeNext = async (): Promise<void> => {
			const file = waiting.shift();
			if (!file) return;
			const folder = `${this.#folder}${newTime()}/`;
			await new Promise<unknown>((goOn, fail) => {
				const stored = storePick(folder, file, engine, () =>
					goOn(undefined),
				).catch((error) => {
					if (!(error instanceof PickedClipError)) throw error;
					refusals.push(error);
					return undefined;
				});
				stored.then(goOn, fail);
				storing.push(stored);
			});
			return storeNext();
		};
		await Promise.all(Array.from({ length: filesAtOnce }, storeNext));
		const stored = await Promise.all(storing);
		const [refusal] = refusals;
		if (refusal && files.length === 1) throw refusal;
		if (refusal)
			void showErrorToast(
				appStrings.pickedFilesLeftOut({ count: refusals.length }),
			);
		return stored.flatMap((pick) => (pick ? this.#clipOf(pick) : []));
	}

	#clipOf(pick: StoredPick): PickedClip {
		const { path, isImage, info } = pick;
		const clip = { path, durationSec: isImage ? undefined : info.durationSec };
		this.#picks.set(clip, pick);
		return clip;
	}

	pickOf(clip: PickedClip | undefined): StoredPick | undefined {
		return clip && this.#picks.get(clip);
	}

	delete(): Promise<void> {
		return deleteLocalFolder(this.#folder);
	}
}

/** Of pages that were closed while somebody was choosing. */
function deleteForgotten(): void {
	for (const folder of listLocalFolders(allPicked)) {
		const age = Date.now() - Number(folder.split("/")[2]);
		if (age > dayMs) void deleteLocalFolder(folder);
	}
	void deleteUnfinishedProjects();
}
