import type {
	JobFile,
	JobFileKind,
	JobOptions,
	JobRoute,
	jobKinds,
} from "../../protocol/jobs.ts";
import { type Film, openFilm } from "./openFilm.ts";
import { openPhoto, type Photo } from "./openPhoto.ts";
import type { Surroundings } from "./runProgram.ts";

interface Opened {
	film: Film;
	photo: Photo;
}

/** Looks into a file that somebody has sent; fails when it is nothing of that kind. */
export const open: {
	[Kind in JobFileKind]: (
		path: string,
		surroundings: Surroundings,
	) => Promise<Opened[Kind]>;
} = { film: openFilm, photo: openPhoto };

/** A job of somebody's, as the work on it sees it. */
export interface OpenJob<Route extends JobRoute = JobRoute>
	extends Surroundings {
	files: {
		[File in JobFile<Route>]: Opened[(typeof jobKinds)[Route]["files"][File] &
			JobFileKind];
	};
	options: JobOptions<Route>;
	/** The name of the file that it makes, in the job's own folder. */
	output: string;
	/** So many bytes of memory are for this job. */
	memory: number;
	/** Hears how much is done, from 0 to 1. */
	onProgress(share: number): void;
}

/** Makes the job's output. A `ProgramError` is the fault of what was sent. */
export type Work<Route extends JobRoute> = (
	job: OpenJob<Route>,
) => Promise<void>;

const files = import.meta.glob<{ work: Work<JobRoute> }>(
	["./*/*.ts", "!**/*.test.ts"],
	{ eager: true },
);

/** The work of each kind lies in the file that is called like its route. */
export const workFor = (route: JobRoute) => files[`.${route}.ts`]?.work;
