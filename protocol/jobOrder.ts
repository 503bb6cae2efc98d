import { z } from "zod";
import { filePath } from "./filePath.ts";
import type { JobOption } from "./jobs/jobKind.ts";
import { type JobOrder, jobKinds } from "./jobs.ts";

const fraction = z.number().min(0).max(1);

function valueFor(option: JobOption): z.ZodType {
	const value =
		"oneOf" in option
			? z.enum(option.oneOf)
			: "least" in option
				? z.number().min(option.least).max(option.most)
				: "mostPoints" in option
					? z.array(z.tuple([fraction, fraction])).max(option.mostPoints)
					: z.string().max(option.longestText);
	return option.isOptional ? value.optional() : value;
}

const orders = Object.entries(jobKinds).map(([route, { files, options }]) =>
	z.strictObject({
		job_id: z.uuid(),
		cancel_key: z.uuid().optional(),
		price: z.int().min(0).max(1_000_000).optional(),
		route: z.literal(route),
		...Object.fromEntries(
			Object.keys(files).map((file) => [`path_in_${file}`, filePath]),
		),
		...Object.fromEntries(
			Object.entries<JobOption>(options).map(([name, option]) => [
				name,
				valueFor(option),
			]),
		),
	}),
);

/** Checks an order for a job by what its kind takes. */
export const jobOrder = z.discriminatedUnion(
	"route",
	orders as [(typeof orders)[number]],
) as unknown as z.ZodType<JobOrder, JobOrder>;
