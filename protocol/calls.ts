import { z } from "zod";
import { filePath } from "./filePath.ts";
import { jobOrder } from "./jobOrder.ts";
import { largestUpload, type StoredFile } from "./uploads.ts";

const upload = z.strictObject({
	path: filePath,
	size: z.int().min(1).max(largestUpload),
	/** Tells this content of the file from others: an upload goes on where the same one stopped. */
	version: z.string().max(50).default(""),
});
const place = z.strictObject({ path: filePath });
const twoPlaces = z.strictObject({ from: filePath, to: filePath });

/** What the app may ask of the server, by name. The server checks the data on arrival. */
export const callData = {
	s3_upload_url: upload,
	s3_upload_finish: upload,
	s3_download_url: place,
	s3_metadata: place,
	s3_list: place,
	s3_copy: twoPlaces,
	s3_copy_directory: twoPlaces,
	s3_delete: place,
	s3_delete_directory: place,
	job_create: jobOrder,
	job_cancel: z.strictObject({ job_id: z.uuid() }),
	grant_welcome_credits: z.strictObject({}),
	referral_redeem: z.strictObject({ code: z.string().max(100) }),
};

export interface CallAnswers {
	/** For two hours, whoever has one of these may put that part there. Those that have arrived are left out. */
	s3_upload_url: { urls: Record<number, string> };
	s3_upload_finish: Record<string, never>;
	/** For two hours, whoever has it may read this one file. */
	s3_download_url: { url: string };
	s3_metadata: { file: StoredFile | null };
	/** All files below a folder, by their paths. */
	s3_list: { files: StoredFile[] };
	s3_copy: Record<string, never>;
	s3_copy_directory: Record<string, never>;
	/** What isn't there is no error. */
	s3_delete: Record<string, never>;
	s3_delete_directory: Record<string, never>;
	job_create: Record<string, never>;
	job_cancel: Record<string, never>;
	/** Nothing is granted to guests, nor twice. */
	grant_welcome_credits: { granted: boolean; creditsEarned: number };
	referral_redeem: { credits_earned: number };
}

export type CallName = keyof typeof callData;
/** What the app sends. */
export type CallData<Name extends CallName> = z.input<(typeof callData)[Name]>;
/** What the server works with. */
export type CheckedData<Name extends CallName> = z.output<
	(typeof callData)[Name]
>;

/** What comes back instead of an answer. */
export interface CallFailure {
	code: string;
	message: string;
}
