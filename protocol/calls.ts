import { z } from "zod";
import type { CreditChange } from "./credits.ts";
import { filePath } from "./filePath.ts";
import { jobOrder } from "./jobOrder.ts";
import { isOwnName, longestLine, longestName } from "./people.ts";
import { peoplesText } from "./peoplesText.ts";
import { longestLog, longestMessage } from "./reports.ts";
import { type PaidTool, type Paywall, paidTools } from "./store.ts";
import {
	longestDescription,
	longestTemplateName,
	type TemplateMarks,
	type TemplateModel,
	type TemplateSummary,
	templateSorts,
} from "./templates/templates.ts";
import { largestUpload, type StoredFile } from "./uploads.ts";

const upload = z.strictObject({
	path: filePath,
	size: z.int().min(1).max(largestUpload),
	/** Tells this content of the file from others: an upload goes on where the same one stopped. */
	version: z.string().max(50).default(""),
});
const name = z.string().regex(/^[\w-]{1,100}$/);
const languageTag = z
	.string()
	.regex(/^[a-z]{2,3}(-[A-Z][a-z]{3})?(-([A-Z]{2}|\d{3}))?$/);
const pushEndpoint = z.url({ protocol: /^https?$/ }).max(2000);
const sealKey = z.string().regex(/^[\w-]{16,200}$/);
const place = z.strictObject({ path: filePath });
const twoPlaces = z.strictObject({ from: filePath, to: filePath });

const template = z.strictObject({ tid: z.uuid() });
const person = z.strictObject({ uid: z.string().regex(/^\w{1,50}$/) });

const report = {
	app_version: z.string().regex(/^\d[\w.-]{0,49}$/),
};
/** Nobody but the operator reads them. */
const words = z.string().trim().max(longestMessage);
/** What somebody has to say of it, if anything. */
const complaint = { ...report, message: words.default("") };

/** What the app may ask of the server, by name. The server checks the data on arrival. */
export const callData = {
	s3_upload_url: upload,
	s3_upload_finish: upload,
	s3_download_url: place,
	files_check: z.strictObject({
		/** What the store has answered the phone with. */
		refused: z.int().min(400).max(499).optional(),
	}),
	s3_metadata: place,
	s3_list: place,
	s3_copy: twoPlaces,
	s3_copy_directory: twoPlaces,
	s3_delete: place,
	s3_delete_directory: place,
	job_create: jobOrder,
	job_cancel: z.strictObject({
		job_id: z.uuid(),
		cancel_key: z.uuid().optional(),
	}),
	/** The app has the result. */
	job_received: z.strictObject({ job_id: z.uuid() }),
	report_create: z.strictObject({
		...report,
		image_path: filePath,
		/** What is seen there: a small JPEG, as base64. */
		picture: z.base64().max(90_000).optional(),
	}),
	template_report: template.extend(complaint),
	people_report: person.extend(complaint),
	feedback_create: z.strictObject({
		...report,
		/** Made by the app: however often it arrives, it is one. */
		request_id: z.uuid(),
		message: words.min(1),
		/** Where the user wants to be answered: whatever their phone takes for an address. */
		email: z
			.string()
			.regex(/^[^\s@]+@\S+$/)
			.max(200)
			.nullable()
			.default(null),
		/** What the app has noted, where the user sends it along. */
		log: z.string().max(longestLog).nullable().default(null),
	}),
	/** What everybody sees of the caller, all at once. */
	people_update: z.strictObject({
		name: peoplesText(longestName).regex(/^.*$/).refine(isOwnName),
		line: peoplesText(longestLine),
		/** A new one, as base64, or null for none; without it the old one stays. */
		photo: z.base64().max(90_000).nullable().optional(),
	}),
	/** What somebody has given to everybody. */
	people_templates: person,
	grant_welcome_credits: z.strictObject({}),
	referral_redeem: z.strictObject({ code: z.string().max(100) }),
	credits_changes: z.strictObject({}),
	credits_prices: z.strictObject({}),
	credits_spend: z.strictObject({
		request_id: z.uuid(),
		tool: z.enum(paidTools),
	}),
	credits_give_back: z.strictObject({ request_id: z.uuid() }),
	store_paywall: z.strictObject({ placement: name }),
	store_buy: z.strictObject({
		/** Made by the app for this wish of the user's: however often it arrives, it is one. */
		request_id: z.uuid(),
		product: name,
		/** What the user has seen: nobody buys on other terms. */
		price: z.number(),
		currency: z.string().length(3).optional(),
		trial_days: z.number().default(0),
		/** Whether a mail shall come before the trial ends, and in which language. */
		remind: z.boolean().default(true),
		language: languageTag.default("en"),
	}),
	/** Looks for what the caller has paid, whatever this server knows of it. */
	store_restore: z.strictObject({}),
	store_customer_page: z.strictObject({ language: languageTag.default("en") }),
	plan_cancel: z.strictObject({}),
	plan_resume: z.strictObject({}),
	plan_remind: z.strictObject({
		remind: z.boolean(),
		language: languageTag.default("en"),
	}),
	push_subscribe: z.strictObject({
		/** Where the browser has its messages brought to, and how they are sealed. */
		endpoint: pushEndpoint,
		p256dh: sealKey,
		auth: sealKey,
		language: languageTag,
		/** Where they were brought to before, when the browser has changed that by itself. */
		renews: pushEndpoint.optional(),
	}),
	push_unsubscribe: z.strictObject({ endpoint: pushEndpoint }),
	template_publish: z.strictObject({
		/** Made by the app, which has sent the template's files to `templateUploads`. */
		tid: z.uuid(),
		name: peoplesText(longestTemplateName).min(1),
		description: peoplesText(longestDescription).default(""),
		is_private: z.boolean(),
		/** The template that the film was made of, whose author's clips may still be in it. */
		made_of: z.uuid().optional(),
	}),
	template_delete: template,
	template_read: template.extend({
		/** The operator's, for one that nobody else may see yet. */
		key: z
			.string()
			.regex(/^[\da-f]{64}$/)
			.optional(),
	}),
	template_feed: z.strictObject({
		sort: z.enum(templateSorts),
		/** The page's place, as the one before has told it. */
		after: z.string().max(200).nullable().default(null),
	}),
	/** Those that the caller has given, likes or keeps. */
	template_mine: z.strictObject({ list: z.enum(["given", "liked", "saved"]) }),
	/** For templates that come with the app: the feed tells it of the others. */
	template_marks: z.strictObject({ tids: z.array(z.uuid()).min(1).max(100) }),
	template_like: z.strictObject({ tid: z.uuid(), liked: z.boolean() }),
	template_save: z.strictObject({ tid: z.uuid(), saved: z.boolean() }),
};

export interface CallAnswers {
	/** For two hours, whoever has one of these may put that part there. Those that have arrived are left out. */
	s3_upload_url: { urls: Record<number, string> };
	s3_upload_finish: Record<string, never>;
	/** For two hours, whoever has it may read this one file. */
	s3_download_url: { url: string };
	/** Refused where pages get nothing of the store: browsers don't tell them why. */
	files_check: Record<string, never>;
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
	job_received: Record<string, never>;
	report_create: Record<string, never>;
	template_report: Record<string, never>;
	people_report: Record<string, never>;
	feedback_create: Record<string, never>;
	people_update: Record<string, never>;
	people_templates: { templates: TemplateSummary[] };
	/** Nothing is granted to guests, nor twice. */
	grant_welcome_credits: { granted: boolean; creditsEarned: number };
	referral_redeem: { credits_earned: number };
	/** What has changed the balance lately, the newest first. */
	credits_changes: { changes: CreditChange[] };
	/** What the tools cost that are paid with ✓; 0 for whoever has them for nothing. */
	credits_prices: Record<PaidTool, number>;
	/** Before the edit is kept. */
	credits_spend: { spent: number };
	/** When the edit failed after all. */
	credits_give_back: Record<string, never>;
	/** For a placement that nobody knows, that of "plc_default". */
	store_paywall: Paywall;
	/** Where people pay; null when it is theirs already. */
	store_buy: { page: string | null };
	store_restore: Record<string, never>;
	/** Where people change how they pay and see their receipts; null where no money moves. */
	store_customer_page: { page: string | null };
	/** It holds until the end of the time that is paid. */
	plan_cancel: Record<string, never>;
	/** Takes back that it was cancelled. */
	plan_resume: Record<string, never>;
	plan_remind: Record<string, never>;
	push_subscribe: Record<string, never>;
	push_unsubscribe: Record<string, never>;
	/** With "invalidTemplate" when its files don't hold one. */
	template_publish: Record<string, never>;
	template_delete: Record<string, never>;
	/** Null when there is none, or none that the caller may see. */
	template_read: { template: TemplateModel | null };
	/** Without a next place, this was the last page. */
	template_feed: { templates: TemplateSummary[]; next: string | null };
	/** All ids in their order, also those of templates that come with the app. */
	template_mine: { templates: TemplateSummary[]; ids: string[] };
	template_marks: { marks: TemplateMarks[] };
	/** How many like it now. */
	template_like: { likeCount: number };
	template_save: Record<string, never>;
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
