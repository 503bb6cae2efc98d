import type { UserCredit } from "./credits.ts";
import type { JobNews } from "./jobs.ts";
import type { Person } from "./people.ts";
import type { Plan, Purchase } from "./store.ts";

/** What can be watched, by its path. */
export interface Documents {
	/** The caller's. */
	userCredit: UserCredit;
	/** The caller's; null without one. */
	plan: Plan | null;
	/** What was asked for with this id in `store_buy`; null when the caller has not. */
	[purchase: `purchases/${string}`]: Purchase | null;
	/** What everybody may see of an account; null when there is none. */
	[person: `people/${string}`]: Person | null;
	/** Null for a job that is not the caller's, or is long over. */
	[job: `jobs/${string}`]: JobNews | null;
}

export type DocumentPath = keyof Documents;

const address = "/api/live";

/** One connection tells of many documents: browsers have few for each server. */
export const liveAddress = (paths: Iterable<string>) =>
	`${address}?${[...paths].join("&")}`;

/** The documents that an address asks for; nothing when it is for something else. */
export function livePathsIn(url: string): string[] | undefined {
	const [path, query] = url.split("?");
	return path === address && query ? query.split("&") : undefined;
}

/** What arrives: each document at once, and after every change. */
export interface DocumentNews {
	path: string;
	document: unknown;
}
