import { filmJobs } from "./jobs/filmJobs.ts";
import type { JobKind, JobOption } from "./jobs/jobKind.ts";
import { photoJobs } from "./jobs/photoJobs.ts";

export const jobKinds = { ...photoJobs, ...filmJobs };

export type JobRoute = keyof typeof jobKinds;

export const jobKindOf = (route: JobRoute): JobKind => jobKinds[route];

/** The names of the files that a kind of work takes. */
export type JobFile<Route extends JobRoute = JobRoute> =
	keyof (typeof jobKinds)[Route]["files"] & string;

type ValueOf<Option> = Option extends { oneOf: readonly (infer Choice)[] }
	? Choice
	: Option extends { least: number }
		? number
		: Option extends { mostPoints: number }
			? [x: number, y: number][]
			: string;

/** The names of the options that may be left out. */
type Optional<Options> = {
	[Name in keyof Options]: Options[Name] extends { isOptional: true }
		? Name
		: never;
}[keyof Options];

type ValuesOf<Options> = {
	-readonly [Name in Exclude<keyof Options, Optional<Options>>]: ValueOf<
		Options[Name]
	>;
} & { -readonly [Name in Optional<Options>]?: ValueOf<Options[Name]> };

export type JobOptions<Route extends JobRoute = JobRoute> = ValuesOf<
	(typeof jobKinds)[Route]["options"]
>;

/** What the app sends to have something done; whoever sends it twice has it done once. */
export type JobOrder<Route extends JobRoute = JobRoute> = {
	[Each in Route]: {
		/** Made by the app. */
		job_id: string;
		/** Whoever has it may cancel the job, also when nobody is signed in any more. */
		cancel_key?: string;
		/** In credits, as the user has seen it: the job is refused when it turns out dearer. */
		price?: number;
		route: Each;
	} & {
		[File in JobFile<Each> as `path_in_${File}`]: string;
	} & JobOptions<Each>;
}[Route];

/** Whether only those may order it who have a plan. */
export const needsPlan = (order: JobOrder): boolean =>
	Object.entries<JobOption>(jobKindOf(order.route).options).some(
		([name, option]) =>
			"withPlan" in option &&
			option.withPlan?.includes(String(order[name as keyof JobOrder])),
	);

/** Prices of the operator's own, by their routes, as apps are told of them. */
type JobPrices = Partial<Record<JobRoute, number>>;

/** What the server's work costs, where it costs anything. */
export function creditsFor(
	route: JobRoute,
	seconds: number,
	prices: JobPrices,
): number {
	const { price } = jobKindOf(route);
	if ("each" in price) return Math.ceil(prices[route] ?? price.each);
	const perSecond = prices[route] ?? price.perSecond;
	return perSecond && Math.max(1, Math.ceil(seconds * perSecond));
}

/** So many pictures count as a second: twice as many are twice the work. */
const usualRate = 31;
/** Phones film so many in a second and call it an ordinary film. */
const mostRate = 61;

/** How much there is to work on in so many pictures, whatever their times say. */
export const secondsOfWork = (seconds: number, pictures: number): number =>
	Math.max(seconds, pictures / usualRate);

/**
 * What a film is paid for: its length. Only where our own programs work on each picture,
 * films in slow motion cost what their pictures are worth, and so do those that only say
 * that they are short.
 */
export function secondsToPay(
	route: JobRoute,
	seconds: number,
	pictures: number,
): number {
	const { by, files } = jobKindOf(route);
	const isOurWork = by.includes("server") && "video" in files;
	return isOurWork && pictures > seconds * mostRate
		? secondsOfWork(seconds, pictures)
		: seconds;
}

/** So many days the server keeps a result that nobody has fetched yet. */
export const resultKeptDays = 90;

/** How a job ended; below 200 it has not. */
export const jobStatus = {
	created: 0,
	working: 100,
	done: 200,
	shortOfCredits: 402,
	/** Nobody speaks in it. */
	nothingSaid: 404,
	/** A photo is as good as new. */
	nothingToMend: 406,
	tookTooLong: 408,
	/** It costs more than the user has seen. */
	dearer: 409,
	/** Nobody has fetched the result in time. */
	forgotten: 410,
	badInput: 422,
	/** A service has no time for it just now. */
	busy: 429,
	/** A service does not do such things. */
	refused: 451,
	cancelled: 499,
	failed: 500,
	/** A service has given nothing of use. */
	noResult: 502,
	/** A service is out of reach, or takes nothing from this server. */
	unavailable: 503,
} as const;

/** The code of the refusal for whoever has too many jobs that have not ended. */
export const tooManyJobs = "too-many-jobs";

/** What the app sees of a job, anew with every change. */
export interface JobNews {
	status: number;
	/** From 0 to 1. */
	progress: number;
	/** A service has begun: what it costs does not come back to who cancels it. */
	is_spent?: boolean;
	/** Where the result can be fetched, for two hours from now. */
	download_url?: string;
}
