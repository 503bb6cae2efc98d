import { z } from "zod";
import { filePath } from "./filePath.ts";
import { jobOrder } from "./jobOrder.ts";
import { largestUpload } from "./uploads.ts";

const upload = z.strictObject({
	path: filePath,
	size: z.int().min(1).max(largestUpload),
});

/** What the app may ask of the server, by name. The server checks the data on arrival. */
export const callData = {
	s3_upload_url: upload,
	s3_upload_finish: upload,
	job_create: jobOrder,
	job_cancel: z.strictObject({ job_id: z.uuid() }),
	grant_welcome_credits: z.strictObject({}),
	referral_redeem: z.strictObject({ code: z.string().max(100) }),
};

export interface CallAnswers {
	/** For two hours, whoever has one of these may put that part there. Those that have arrived are left out. */
	s3_upload_url: { urls: Record<number, string> };
	s3_upload_finish: Record<string, never>;
	job_create: Record<string, never>;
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
