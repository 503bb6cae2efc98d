import { openStorageFile } from "../../backend/storage/storageFiles.ts";
import { resultFileName } from "./resultFileName.ts";

/**
 * A photo or film on its way out of the app. Whatever saves, shares, sends or publishes takes
 * one of these, and there is one way to get it: so nobody forgets to leave the place behind
 * where it was taken. The date stays, by which galleries order what they show.
 */
export class OutgoingFile extends File {
	private constructor(content: Blob, name: string, { lastModified }: File) {
		super([content], name, { type: content.type, lastModified });
	}

	/** What lies at a path, named like its project. */
	static async open(path: string): Promise<OutgoingFile> {
		const stored = await openStorageFile(path);
		// Home can save and share, too, and comes without all that this takes.
		const { withoutPlace } = await import("./withoutPlace.ts");
		const { content, ending } = await withoutPlace(path, stored);
		const named = ending ? path.replace(/\.\w+$/, ending) : path;
		return new OutgoingFile(content, await resultFileName(named), stored);
	}
}
