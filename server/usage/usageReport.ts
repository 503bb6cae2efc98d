/*
 * Checks the reports that phones send. Unknown fields are refused, not dropped, and names, places
 * and steps have to fit narrow patterns, so one stray text fails the whole report.
 */
import { z } from "zod";
import { smallRecord } from "../../protocol/smallChecks.ts";
import {
	ownName,
	type UsageReport,
	usageParameters,
} from "../../protocol/usage.ts";

/**
 * "ago" is in seconds, up to about three years.
 */
const event = z.strictObject({
	name: z.string().regex(/^\w{1,40}$/),
	parameters: smallRecord(
		z.string().refine((key) => usageParameters.includes(key)),
		z.union([z.number(), z.string().regex(ownName)]),
	),
	ago: z.number().min(0).max(100_000_000),
	seenMs: z.int().min(0).max(1_000_000_000).optional(),
});

/**
 * Frames look like "built/home.js:1:2"; a path that leads elsewhere doesn't fit.
 */
const crash = z.strictObject({
	kind: z.string().regex(/^\w{1,50}$/),
	frames: z
		.array(z.string().regex(/^built\/[\w.-]{1,100}\.js:\d{1,8}:\d{1,8}$/))
		.max(20),
	steps: z.array(z.string().regex(/^[\w/ ]{1,80}$/)).max(10),
	count: z.int().min(1).max(1_000_000),
});

/** What phones may tell: whatever else arrives is not kept. */
export const usageReport: z.ZodType<UsageReport> = z.strictObject({
	phone: z.uuid(),
	version: z.string().regex(/^[\w.-]{1,50}$/),
	browser: z.string().max(400),
	session: z.int().min(0).max(100_000_000_000).optional(),
	tier: z.enum(["pro", "free"]).optional(),
	events: z.array(event).max(100),
	crashes: z.array(crash).max(20),
});
