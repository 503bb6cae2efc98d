/** What the app may say with a job, and within which limits. */
export type JobOption = (
	| { longestText: number }
	| { least: number; most: number }
	| {
			oneOf: readonly string[];
			/** Those among them that only a plan opens. */
			withPlan?: readonly string[];
	  }
	/** Places in a picture, as fractions of its width and height. */
	| { mostPoints: number }
) & { isOptional?: true };

/** What a file must be; the server looks into it before anything works on it. */
export type JobFileKind = "film" | "photo" | "sound";

/**
 * Who can do some work: the engine in the app, at once and for nothing; the server's own
 * programs; or the service behind `AI_URL`, whose models make new pictures.
 */
type JobMaker = "phone" | "server" | "service";

/** One kind of work that is done for somebody. */
export interface JobKind {
	/** The best first: whoever is there does it. */
	by: readonly JobMaker[];
	/** The files that it works on: "video" arrives as `path_in_video`. */
	files: Readonly<Record<string, JobFileKind>>;
	/** What else the app says: a prompt, a strength. */
	options: Readonly<Record<string, JobOption>>;
	/** How the name of the file ends that comes back. In place of a "png" there may be a JPEG. */
	result: string;
	/** In credits. The server works it out from what has really arrived. */
	price: { perSecond: number } | { each: number };
	/**
	 * Quick work never waits behind long films. Those may count as quick up to so many seconds in
	 * Full HD, or of sound. What is done elsewhere only waits here, beside all other work.
	 */
	lane: "quick" | "long" | "elsewhere" | { quickSec: number };
}
