import { mediaSourceExists } from "../../backend/storage/storageFiles.ts";
import { isFile, itemFiles } from "../../content/catalog/catalogItem.ts";
import { readCatalog } from "../../content/catalog/readCatalog.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { effectContents } from "./effectContents.ts";

const restMs = 50;

/**
 * Reads the looks of an open catalog one by one, so that a choice is seen at once. Those
 * that must be downloaded wait until they are chosen.
 */
export async function readAhead(
	catalog: string,
	signal: AbortSignal,
): Promise<void> {
	try {
		const { sections } = await readCatalog(catalog);
		for (const item of sections.flatMap(({ items }) => items)) {
			const files = itemFiles(item).filter(isFile).filter(mediaSourceExists);
			if (files.every((file) => effectContents.has(file))) continue;
			await new Promise((resolve) => setTimeout(resolve, restMs));
			if (signal.aborted) return;
			await effectContents.load(files);
		}
	} catch (error) {
		logWarning("Looks could not be read ahead", error);
	}
}
