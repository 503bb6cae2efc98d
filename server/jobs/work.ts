import type { JobFileKind } from "../../protocol/jobs/jobKind.ts";
import {
	type JobFile,
	type JobOptions,
	type JobRoute,
	jobKindOf,
	type jobKinds,
} from "../../protocol/jobs.ts";
import type { AiService } from "../settings.ts";
import { type Film, openFilm } from "./openFilm.ts";
import { openPhoto, type Photo } from "./openPhoto.ts";
import { openSound, type Sound } from "./openSound.ts";
import type { Surroundings } from "./runProgram.ts";
import type { Recogniser } from "./speech/recogniser.ts";

interface Opened {
	film: Film;
	photo: Photo;
	sound: Sound;
}

/** Looks into a file that somebody has sent; fails when it is nothing of that kind. */
export const open: {
	[Kind in JobFileKind]: (
		path: string,
		surroundings: Surroundings,
	) => Promise<Opened[Kind]>;
} = { film: openFilm, photo: openPhoto, sound: openSound };

/** A job of somebody's, as the work on it sees it. */
export interface OpenJob<Route extends JobRoute = JobRoute>
	extends Surroundings {
	id: string;
	files: {
		[File in JobFile<Route>]: Opened[(typeof jobKinds)[Route]["files"][File] &
			JobFileKind];
	};
	options: JobOptions<Route>;
	/** The name of the file that it makes, in the job's own folder. */
	output: string;
	/** There for `workByService`. */
	service?: AiService;
	/** What the service was asked to do in an earlier turn, by its own name for that. */
	atService?: string;
	/** False when the job has ended, or is another server's. */
	noteAtService(id: string | null): Promise<boolean>;
	recogniser?: Recogniser;
	/** So many bytes of memory are for this job. */
	memory: number;
	/** Hears how much is done, from 0 to 1. */
	onProgress(share: number): void;
}

/** Makes the job's output. A `ProgramError` is the fault of what was sent. */
export type Work<Route extends JobRoute> = (
	job: OpenJob<Route>,
) => Promise<void>;

/** What the file of a kind of work holds: one of them for each maker of its kind. */
interface Makers {
	/** Whether there is all that `work` needs, where that is more than FFmpeg. */
	isAble?: (means: Means) => boolean;
	/** Our own programs. */
	work?: Work<JobRoute>;
	/** The service that the operator names. */
	workByService?: Work<JobRoute>;
}

const files = import.meta.glob<Makers>(
	["./{image,video}/*.ts", "!**/*.test.ts"],
	{
		eager: true,
	},
);

/** What a server has to work with. */
export interface Means {
	hasPrograms: boolean;
	service?: AiService;
	/** Writes down what is said. */
	recogniser?: Recogniser;
}

/** The work of each kind lies in the file that is called like its route; nothing for what this server can't do. */
export function workFor(
	route: JobRoute,
	means: Means,
): Work<JobRoute> | undefined {
	if (!means.hasPrograms) return undefined;
	const { isAble, work, workByService } = files[`.${route}.ts`] ?? {};
	const works = {
		phone: undefined,
		server: isAble?.(means) === false ? undefined : work,
		service: means.service && workByService,
	};
	return jobKindOf(route)
		.by.map((maker) => works[maker])
		.find(Boolean);
}
