import type { RemoteSwitch } from "./remoteConfig.ts";

/** What the app may say with a job, and within which limits. */
export type JobOption = (
	| { longestText: number }
	| { least: number; most: number }
	| { oneOf: readonly string[] }
	/** Places in a picture, as fractions of its width and height. */
	| { mostPoints: number }
) & { isOptional?: true };

/** What a file must be; the server looks into it before anything works on it. */
export type JobFileKind = "film" | "photo";

/** One kind of work that the server does for somebody. */
interface JobKind {
	/** The files that it works on: "video" arrives as `path_in_video`. */
	files: Readonly<Record<string, JobFileKind>>;
	/** What else the app says: a prompt, a strength. */
	options: Readonly<Record<string, JobOption>>;
	/** How the name of the file ends that comes back. */
	result: string;
	/** In credits. The server works it out from what has really arrived. */
	price: { perSecond: number } | { each: number };
	/** Quick work never waits behind long films. Those may count as quick up to so many seconds in Full HD. */
	lane: "quick" | "long" | { quickSec: number };
	/** So many days after its end the result can still be fetched. */
	keptDays: number;
	/** What offers it in the app; off while no server can do it. */
	switch?: RemoteSwitch;
}

/** The ways of a camera over a photo. */
export const cameraWays = [
	...(["up_down", "down_up", "left_to_right", "right_to_left"] as const),
	...(["zoom_in", "zoom_out", "shake_side", "shake_up"] as const),
	...(["circle", "circle_in", "circle_out"] as const),
];

export const jobKinds = {
	/** Films a photo as if its subject stood before the rest. */
	"/image/parallax": {
		files: { image: "photo" },
		options: { motion_type: { oneOf: cameraWays } },
		result: "mp4",
		price: { each: 1 },
		lane: "quick",
		keptDays: 7,
	},
	/** Draws a picture between every two of a film. */
	"/video/interpolate": {
		files: { video: "film" },
		options: {},
		result: "mp4",
		price: { perSecond: 0.5 },
		lane: { quickSec: 5 },
		keptDays: 7,
		switch: "is_fps_increase",
	},
} as const satisfies Record<string, JobKind>;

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
		route: Each;
	} & {
		[File in JobFile<Each> as `path_in_${File}`]: string;
	} & JobOptions<Each>;
}[Route];

/** What the server's work costs, where it costs anything. */
export function creditsFor(route: JobRoute, seconds = 0): number {
	const { price } = jobKindOf(route);
	return "each" in price
		? price.each
		: Math.max(1, Math.ceil(seconds * price.perSecond));
}

/** How a job ended; below 200 it has not. */
export const jobStatus = {
	created: 0,
	working: 100,
	done: 200,
	shortOfCredits: 402,
	tookTooLong: 408,
	badInput: 422,
	cancelled: 499,
	failed: 500,
} as const;

/** The code of the refusal for whoever has too many jobs that have not ended. */
export const tooManyJobs = "too-many-jobs";

/** What the app sees of a job, anew with every change. */
export interface JobNews {
	status: number;
	/** From 0 to 1. */
	progress: number;
	/** Where the result can be fetched, for two hours from now. */
	download_url?: string;
}
