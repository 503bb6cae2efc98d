import type { Repaint } from "../../engine/photo/retouch/repaint.ts";
import type { Surroundings } from "../../engine/versions/surroundings.ts";
import type { JobRoute } from "../../protocol/jobs.ts";
import type { Feature } from "../project/feature.ts";

/** Of a film, in seconds of its file. */
export type FilmPart = readonly [fromSec: number, toSec: number];

/** What is painted around a film or a photo. */
export interface Around {
	/** What it covers, by fractions of that. */
	area: Surroundings["area"];
	/** The one that it was painted for (see `localContentOf`). */
	content?: string;
	/** By so many quarters clockwise it was turned for that. */
	turns?: number;
}

/**
 * Where a result belongs that is no whole new photo, by fractions of it. One that is larger than
 * the photo has it within, and lets it go on beyond its sides.
 */
export type RepaintedPart = Omit<RepaintedPlace, "cell"> & {
	/** The photo has no background there, and gets none. */
	isCutOut?: boolean;
	/** Where the cells of the result belong, when it shows several places beside each other. */
	places?: readonly RepaintedPlace[];
};

type RepaintedPlace = Omit<Repaint, "path" | "strength" | "subject">;

/** Who puts a job's result in place. */
export type JobOwner =
	| {
			kind: "clip";
			projectFolder: string;
			/** The clip, and the pieces that were cut off it since. */
			clipIds: readonly string[];
			/** Where the result lies around a film or a photo instead of taking its place. */
			around?: Around;
	  }
	| {
			kind: "captions";
			projectFolder: string;
			/** The clip that speaks, and the pieces that were cut off it since. */
			clipIds: readonly string[];
			/** Films that were made of the one that speaks since, and where in it they begin. */
			begins?: Readonly<Record<string, number>>;
			/** The animation that shows the words. */
			style: string;
			/** Its own unless chosen. */
			font?: string;
	  }
	| {
			/** A film that styles are tried on. */
			kind: "style";
			projectFolder: string;
			/** What was asked for, and of which part. */
			style: string;
			part?: FilmPart;
	  }
	| {
			kind: "photo";
			projectFolder: string;
			/** The step that the result becomes: nobody may make it twice. */
			made?: number;
			/** What the result takes the place of, when that is not the whole photo. */
			part?: RepaintedPart;
			/** The step that the server has got the part of, by its time, and how large that is. */
			from?: { made: number; width: number; height: number };
			/** Which of several results the user has looked at last; empty when it was none. */
			seen?: string;
	  };

export interface JobInput {
	/** A copy that is the job's own: whatever happens to the project, it stays. */
	path: string;
	/** Only this part leaves the device. */
	part?: FilmPart;
	/** A photo that is sent as a film of so many seconds. */
	filmedSec?: number;
}

/**
 * Something that the server works out for the user. The device remembers it until its
 * result is in place, however often the app is closed meanwhile.
 */
export interface AppJob {
	/** The server knows it by the same name. */
	readonly jobId: string;
	/** What the server calls it instead, once it had to be ordered anew. */
	readonly orderId?: string;
	/** Lets this device cancel it, whoever is signed in. */
	readonly cancelKey?: string;
	/** The tool that asked for it. */
	readonly featureName: Feature;
	/** Where the result is stored first. */
	readonly outputPath: string;
	readonly route: JobRoute;
	readonly options: Readonly<Record<string, string | number>>;
	readonly files: Readonly<Record<string, JobInput>>;
	/** How much film is sent, where that is what costs. */
	readonly seconds?: number;
	/** What the user agreed to pay. */
	readonly price?: number;
	/** Nobody, where the stored result is all that was wanted. */
	readonly owner?: JobOwner;
	readonly startedAt: number;
	readonly state: JobState;
	/** Whose it is: who has agreed to its price, and a guest once the server has it. */
	readonly account?: string;
	/** Why there is no result, in the words that the user has read. */
	readonly failure?: string;
}

export type JobState =
	/** Its files are on their way to the server. */
	| "sending"
	| "working"
	/** The result lies on this device, and its owner has still to put it in place. */
	| "stored"
	/** The user has still to read why. */
	| "failed"
	/** The server has still to hear that nobody wants it any more. */
	| "unwanted";
