import {
	listLocalFiles,
	localFileExists,
} from "../../platform/files/localFiles.ts";
import {
	changeProjectConfig,
	newTime,
	readProjectConfig,
} from "../../project/folders/projectFolders.ts";

/** Of a film, in seconds. */
export type Part = readonly [fromSec: number, toSec: number];

/** What a film or photo, or a part of the film, looks like in a style. */
export interface StyleResult {
	path: string;
	/** Its id in the catalog, or what a model was asked for. */
	style: string;
	part?: Part;
	/** The job that has made it. */
	job?: string;
}

/** A film or a photo that the user tries styles on, with all that came of it. */
export interface StyleProject {
	folder: string;
	source: string;
	/** Of a film. */
	durationSec?: number;
	/** The newest comes last. */
	results: readonly StyleResult[];
}

export const styleSource = (folder: string, kind: "video" | "image"): string =>
	`${folder}source.${kind === "video" ? "mp4" : "png"}`;

export async function readStyleProject(
	folder: string,
): Promise<StyleProject | undefined> {
	const config = await readProjectConfig(folder);
	const source = (["video", "image"] as const)
		.map((kind) => styleSource(folder, kind))
		.find(localFileExists);
	if (!config || !source) return undefined;
	return {
		folder,
		source,
		durationSec: config.durationsec,
		results: resultPaths(folder).map((path) => ({
			style: "",
			...notesIn(config)[nameOf(path)],
			path,
		})),
	};
}

/** What a project has brought forth, the newest last. */
function resultPaths(folder: string): string[] {
	const numberOf = (path: string) => Number.parseInt(nameOf(path), 10);
	return listLocalFiles(`${folder}proc/`)
		.filter((path) => /\/proc\/\d+\.(mp4|png)$/.test(path))
		.sort((a, b) => numberOf(a) - numberOf(b));
}

/** Results are called after the second in which they were begun. */
export function newResultPath({ folder, source }: StyleProject): string {
	const ending = source.slice(source.lastIndexOf("."));
	return freePath(folder, ending, newTime(), localFileExists);
}

function freePath(
	folder: string,
	ending: string,
	time: number,
	isTaken: (path: string) => boolean,
): string {
	let second = Math.floor(time / 1000);
	const path = () => `${folder}proc/${second}${ending}`;
	while (isTaken(path())) second++;
	return path();
}

/** Remembers how a result came about. */
export const noteResult = (
	folder: string,
	{ path, ...about }: StyleResult,
): Promise<void> =>
	changeProjectConfig(folder, (config) => ({
		results: { ...notesIn(config), [nameOf(path)]: about },
	}));

/** Gives what a job has filmed a place of its own, and the same one whenever it is asked again. */
export async function noteJobsResult(
	folder: string,
	{ startedAt, ...about }: Omit<StyleResult, "path"> & { startedAt: number },
): Promise<string> {
	let path = "";
	await changeProjectConfig(folder, (config) => {
		const notes = notesIn(config);
		path = freePath(folder, ".mp4", startedAt, (path) => {
			const note = notes[nameOf(path)];
			return note ? note.job !== about.job : localFileExists(path);
		});
		return { results: { ...notes, [nameOf(path)]: about } };
	});
	return path;
}

const nameOf = (path: string) => path.slice(path.lastIndexOf("/") + 1);

const notesIn = (config: Record<string, unknown>) =>
	(config.results ?? {}) as Record<string, Omit<StyleResult, "path">>;
