import type { ValueNotifier } from "../platform/notifier.ts";
import type { ExportEndTime } from "./exportEndTime.ts";

/** One piece of work as the user sees it. */
export interface Job {
	/** Such as "Stabilize". */
	readonly title: string;
	/** The path of what it works on, or with, where that can be shown. */
	readonly picture?: string;
	/** No two that run have the same. */
	readonly purpose: string;
	readonly progress: ValueNotifier<number>;
	readonly endTime: ExportEndTime;
	readonly stage: ValueNotifier<JobStage>;
	/** The user waits for it, and for nothing else. */
	readonly isAwaited?: boolean;
	/** What it costs does not come back any more. */
	readonly isSpent?: boolean;
	/** Ends it, or forgets one that has failed. */
	cancel: () => void;
	/** Puts the result in place once more, where that has failed. */
	placeAgain?: () => void;
}

export type JobStage =
	/** The app must stay open for it. */
	| "here"
	/** The app may be closed meanwhile. */
	| "away"
	/** It goes on once somebody signs in to its account. */
	| "signedOut"
	/** It goes on once there is a connection that lasts. */
	| "unconnected"
	/** The result comes once the server's store lets the browser have it. */
	| "heldBack"
	| {
			failure: string;
			/** The path of what has been made all the same, and can't be put in place. */
			result?: string;
	  };
