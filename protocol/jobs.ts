/** The work that the server can do for somebody. */
export const jobRoutes = ["/video/interpolate"] as const;

export type JobRoute = (typeof jobRoutes)[number];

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

/** So many days after its last change the server forgets a job and its result. */
export const jobLifeDays = 7;

/** What the app sees of a job, anew with every change. */
export interface JobNews {
	status: number;
	/** From 0 to 1. */
	progress: number;
	/** Where the result can be fetched, for two hours from now. */
	download_url?: string;
}
