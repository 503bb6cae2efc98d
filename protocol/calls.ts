import { z } from "zod";
import { jobRoutes } from "./jobs.ts";
import { largestUpload } from "./uploads.ts";

/** A file of the caller's, by a path that stays inside their folder. */
const filePath = z
	.string()
	.max(500)
	.regex(/^(?!\/)(?!.*(^|\/)\.{0,2}(\/|$))[^\\\p{Cc}\p{Cs}]+$/u);

const upload = z.strictObject({
	path: filePath,
	size: z.int().min(1).max(largestUpload),
});

/** What the app may ask of the server, by name. The server checks the data on arrival. */
export const callData = {
	s3_upload_url: upload,
	s3_upload_finish: upload,
	job_create: z.strictObject({
		route: z.enum(jobRoutes),
		path_in_video: filePath,
	}),
	job_cancel: z.strictObject({ job_id: z.uuid() }),
	grant_welcome_credits: z.strictObject({}),
	referral_redeem: z.strictObject({ code: z.string().max(100) }),
};

export interface CallAnswers {
	/** For two hours, whoever has one of these may put that part there. Those that have arrived are left out. */
	s3_upload_url: { urls: Record<number, string> };
	s3_upload_finish: Record<string, never>;
	/** The same job when it is asked for again with the same file. */
	job_create: { job_id: string };
	job_cancel: Record<string, never>;
	/** Nothing is granted to guests, nor twice. */
	grant_welcome_credits: { granted: boolean; creditsEarned: number };
	referral_redeem: { credits_earned: number };
}

export type CallName = keyof typeof callData;
export type CallData<Name extends CallName> = z.input<(typeof callData)[Name]>;

/** What comes back instead of an answer. */
export interface CallFailure {
	code: string;
	message: string;
}
