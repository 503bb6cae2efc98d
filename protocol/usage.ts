/** Where the app tells its makers what broke and what was used, once its user agrees. */
export const usagePath = "/api/usage";

/** What events may tell besides their names. Nothing else leaves the device. */
export const usageParameters: readonly string[] = [
	"action",
	"amount",
	"bytes",
	"category",
	"code",
	"count",
	"dir",
	"easing",
	"feat",
	"funnel",
	"gate",
	"gate_result",
	"has_existing",
	"index",
	"is_funnel",
	"language",
	"mode",
	"name",
	"operation",
	"parallax_type",
	"paywall",
	"placement",
	"pre_revenue",
	"product",
	"rating",
	"reason",
	"result",
	"seconds",
	"source",
	"source_feature",
	"status",
	"tid",
	"tool",
	"trig_feat",
	"trig_funnel",
	"type",
	"value",
];

/** Our own names for things are like that; files, addresses and sentences are not. */
export const ownName = /^[\w +-]{1,40}(\.\d+)?$/;

export interface UsageEvent {
	name: string;
	parameters: Record<string, string | number>;
	/** How many seconds before it was sent. */
	ago: number;
	/** For how long the app was looked at since the event before, in milliseconds. */
	seenMs?: number;
}

/** Without any of its words, which may repeat what somebody has written: the places tell enough. */
export interface Crash {
	/** What the browser calls such errors. */
	kind: string;
	/** Places in the built app, the innermost first: "built/index-a1b2.js:1:2345". */
	frames: string[];
	/** What the user did before the last time: events, and screens that opened or closed. */
	steps: string[];
	/** How often it came since the last report. */
	count: number;
}

export interface UsageReport {
	/** Made up when the user agreed, and forgotten when they change their mind. */
	phone: string;
	version: string;
	/** As the browser tells every site. */
	browser: string;
	/** When the user has turned to the app, in seconds. */
	session?: number;
	/** Where plans are sold. */
	tier?: "pro" | "free";
	events: UsageEvent[];
	crashes: Crash[];
}
