import { deleteLocalFile } from "../../../platform/files/localFiles.ts";
import { logWarning } from "../../../platform/log/appLog.ts";
import { OrderedTaskQueue } from "../../../platform/orderedTaskQueue.ts";
import { noteProjectLength } from "../../../project/folders/projectFolders.ts";
import { projectThumbnailPath } from "./projectThumbnail.ts";

/** Keeps up to date what lists tell of an open project. */
export class ListedProject {
	readonly #notes = new OrderedTaskQueue();
	/** Whether lists may still have a picture of how the film was. */
	#hasThumbnail = true;
	#lengthSec?: number;

	constructor(private readonly projectFolder: string) {}

	noteLength(durationSec: number): void {
		if (durationSec === this.#lengthSec) return;
		this.#lengthSec = durationSec;
		this.#notes
			.enqueueSerialTask(() =>
				noteProjectLength(this.projectFolder, durationSec),
			)
			.catch((error) => logWarning("Project length is not noted", error));
	}

	/**
	 * The film was edited. Lists make another picture when the editor is closed: nobody may
	 * see a face there that was blurred a moment ago.
	 */
	dropThumbnail(): void {
		if (!this.#hasThumbnail) return;
		this.#hasThumbnail = false;
		deleteLocalFile(projectThumbnailPath(this.projectFolder)).catch((error) =>
			logWarning("The project keeps an old picture", error),
		);
	}
}
