import { extractZipInWorker } from "../../../backend/storage/extractZipInWorker.ts";
import { changeJob, storedJobs } from "../../../jobs/storedJobs.ts";
import {
	listLocalFiles,
	localFileExists,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";

/*
 * A photo keeps all variations that were ever made of it: whoever has paid for several and
 * taken one finds the others in the tool.
 */

const folderOf = (projectFolder: string) => `${projectFolder}variations/`;

/** Unpacks what the server has made for a job that began then, once. Gives its first picture. */
export async function keepVariations(
	projectFolder: string,
	archive: string,
	startedAt: number,
): Promise<string> {
	const start = `${folderOf(projectFolder)}${startedAt}_`;
	const isThere =
		// The last one in the archive.
		localFileExists(`${start}config.json`) ||
		(await extractZipInWorker(archive, start));
	if (!isThere) throw new Error("The variations can't be unpacked");
	return `${start}1.png`;
}

/** The catalog of all that a photo has, the latest first; nothing while there are none. */
export async function variationsOf(
	projectFolder: string,
): Promise<string | undefined> {
	const folder = folderOf(projectFolder);
	const pictures = listLocalFiles(folder)
		.filter((path) => path.endsWith(".png"))
		.map((path) => path.slice(folder.length))
		.sort(
			(one, other) =>
				Number.parseInt(other, 10) - Number.parseInt(one, 10) ||
				one.localeCompare(other, "en", { numeric: true }),
		);
	if (!pictures.length) return undefined;
	const path = `${folder}${pictures.length}.json`;
	if (localFileExists(path)) return path;
	const items = pictures.map((picture, at) => [
		picture,
		{ name: { en: `${at + 1}` } },
	]);
	const data = { none: {}, ...Object.fromEntries(items) };
	await writeLocalFile(path, JSON.stringify({ variations: { data } }));
	return path;
}

/** Where a picture of the catalog lies, by its id. */
export const variationPath = (projectFolder: string, id: string) =>
	`${folderOf(projectFolder)}${id}.png`;

/** Notes which one is seen, or none: that becomes a step when the app is closed before ✓. */
export async function noteSeenVariation(
	projectFolder: string,
	seen = "",
): Promise<void> {
	for (const { jobId, route, owner } of storedJobs.value)
		if (route === "/image/variations" && owner?.projectFolder === projectFolder)
			await changeJob(jobId, (job) =>
				job.owner?.kind === "photo"
					? {
							...job,
							owner: {
								...job.owner,
								seen: seen.startsWith(`${job.startedAt}_`) ? seen : "",
							},
						}
					: job,
			);
}
