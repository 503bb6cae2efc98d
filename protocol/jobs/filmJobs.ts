import type { JobKind } from "./jobKind.ts";

/** What is done for films. */
export const filmJobs = {
	/** Has a model film it anew, as the user wishes. */
	"/video/edit": {
		by: ["service"],
		files: { video: "film" },
		options: { prompt: { longestText: 1000 } },
		result: "mp4",
		price: { perSecond: 2 },
		lane: "elsewhere",
	},
	/** Gives the colours of a film that has none. */
	"/video/colorize": {
		by: ["service"],
		files: { video: "film" },
		options: {},
		result: "mp4",
		price: { perSecond: 2 },
		lane: "elsewhere",
	},
	/** Without noise, sharper, and brighter where it is dark; small films come back larger. */
	"/video/enhance": {
		by: ["server"],
		files: { video: "film" },
		options: {},
		result: "mp4",
		price: { perSecond: 0.2 },
		lane: { quickSec: 20 },
	},
	/** Writes down what is said, word by word with its time. */
	"/video/captions": {
		by: ["service", "server"],
		files: { sound: "sound" },
		options: {},
		result: "json",
		price: { perSecond: 0.05 },
		lane: { quickSec: 60 },
	},
	/** Draws a picture between every two of a film. */
	"/video/interpolate": {
		by: ["server"],
		files: { video: "film" },
		options: {},
		result: "mp4",
		price: { perSecond: 0.5 },
		lane: { quickSec: 5 },
	},
} as const satisfies Record<string, JobKind>;
