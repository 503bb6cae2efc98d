import { z } from "zod";
import { jobRoutes } from "./jobs.ts";

/** A file of the caller's, by a path that stays inside their folder. */
const filePath = z
	.string()
	.max(500)
	.regex(/^(?!\/)(?!.*(^|\/)\.{0,2}(\/|$))[^\\\p{Cc}]+$/u);

/** What the app may ask of the server, by name. The server checks the data on arrival. */
export const callData = {
	s3_upload_url: z.strictObject({ paths: z.array(filePath).min(1).max(50) }),
	job_create: z.strictObject({
		route: z.enum(jobRoutes),
		path_in_video: filePath,
	}),
	job_cancel: z.strictObject({ job_id: z.uuid() }),
};

export interface CallAnswers {
	/** For two hours, whoever has one of these may put that file there. */
	s3_upload_url: { urls: Record<string, string> };
	job_create: { job_id: string };
	job_cancel: Record<string, never>;
}

export type CallName = keyof typeof callData;
export type CallData<Name extends CallName> = z.input<(typeof callData)[Name]>;

/** What comes back instead of an answer. */
export interface CallFailure {
	code: string;
	message: string;
}
