import type { IncomingMessage, ServerResponse } from "node:http";
import { join } from "node:path";
import { fromNodeHeaders, toNodeHandler } from "better-auth/node";
import { livePathsIn } from "../protocol/documents.ts";
import { type JobNews, jobStatus } from "../protocol/jobs.ts";
import { remoteConfigPath } from "../protocol/remoteConfig.ts";
import {
	type Caller,
	clientHeader,
	openAccounts,
} from "./accounts/accounts.ts";
import { type Answers, answerCall } from "./calls/answerCall.ts";
import { CallError } from "./calls/callError.ts";
import { Credits, creditsPath } from "./credits/credits.ts";
import { openDatabase } from "./database/database.ts";
import { type LiveDocument, LiveDocuments } from "./documents/liveDocuments.ts";
import { openFileStore } from "./files/fileStore.ts";
import { GifService } from "./gifs/gifService.ts";
import { Jobs, jobPath, uploadOf } from "./jobs/jobs.ts";
import { mailSender } from "./mail/sendMail.ts";
import { readRemoteConfig } from "./remoteConfig.ts";
import type { Settings } from "./settings.ts";

export type Backend = Awaited<ReturnType<typeof openBackend>>;

/** Answers what the app asks of the server itself, all below /api/. */
export async function openBackend(settings: Settings) {
	const base = await openDatabase(settings);
	const files = openFileStore(settings);
	const documents = await LiveDocuments.open(base);
	const credits = new Credits(base.database, settings.welcomeGift);
	const workFolder = join(settings.folder, "work");
	const jobs = await Jobs.open(base, files, credits, workFolder);
	const accounts = await openAccounts(
		settings,
		base.database,
		mailSender(settings),
		{
			joined: (guest, account) => jobs.moveAll(guest, account),
			async deleted(account) {
				await jobs.deleteAll(account);
				await credits.deleteAll(account);
			},
		},
	);
	const answerAccounts = toNodeHandler(accounts);
	const gifs = new GifService(settings);
	const answers: Answers = {
		s3_upload_url: async ({ path, size }, { id }) => ({
			urls: await files.missingParts(uploadOf(id, path), size),
		}),
		s3_upload_finish: async ({ path, size }, { id }) => {
			if (!(await files.joinParts(uploadOf(id, path), size)))
				throw new CallError(409, "incomplete", "Parts of it are missing");
			return {};
		},
		job_create: async ({ route, path_in_video }, { id }) => ({
			job_id: await jobs.create(id, route, path_in_video),
		}),
		job_cancel: async ({ job_id }, { id }) => {
			await jobs.cancel(id, job_id);
			return {};
		},
		grant_welcome_credits: async (_, caller) => {
			const creditsEarned = await credits.welcome(caller);
			return { granted: creditsEarned > 0, creditsEarned };
		},
		referral_redeem: async ({ code }, caller) => ({
			credits_earned: await credits.redeem(caller, code),
		}),
	};

	async function callerOf(
		request: IncomingMessage,
	): Promise<Caller | undefined> {
		const headers = fromNodeHeaders(request.headers);
		const user = (await accounts.api.getSession({ headers }))?.user;
		return (
			user && {
				...{ id: user.id, email: user.email, isVerified: user.emailVerified },
				isGuest: Boolean(user.isAnonymous),
			}
		);
	}

	/** What somebody may watch by this path; nothing when there is no such thing. */
	function documentFor(caller: Caller, path: string): LiveDocument | undefined {
		if (path === "userCredit")
			return {
				path: creditsPath(caller.id),
				read: () => credits.read(caller),
			};
		const [, job] = /^jobs\/([\da-f-]{36})$/.exec(path) ?? [];
		if (job)
			return {
				path: jobPath(job),
				read: () => jobs.read(caller.id, job),
				isLast: (news) => !news || (news as JobNews).status >= jobStatus.done,
			};
	}

	function sendDocuments(
		caller: Caller,
		paths: string[],
		response: ServerResponse,
	): void {
		const found = paths.map(
			(path) => [path, documentFor(caller, path)] as const,
		);
		if (found.every((entry): entry is [string, LiveDocument] => !!entry[1]))
			documents.send(Object.fromEntries(found), response);
		else response.writeHead(404).end();
	}

	return {
		async answer(
			request: IncomingMessage,
			response: ServerResponse,
		): Promise<void> {
			response.setHeader("x-content-type-options", "nosniff");
			// Only a proxy on this machine reaches us, and puts its own word last.
			const via = String(request.headers["x-forwarded-for"] ?? "");
			request.headers[clientHeader] =
				via.split(",").at(-1)?.trim() || request.socket.remoteAddress;
			const path = request.url ?? "";
			if (path.startsWith("/api/auth/"))
				return answerAccounts(request, response);
			if (/^\/api\/gifs\b/.test(path)) return gifs.answer(request, response);
			if (path.startsWith("/api/files/") && files.answer)
				return files.answer(request, response);
			response.setHeader("cache-control", "no-store");
			if (path === remoteConfigPath) {
				const config = JSON.stringify(await readRemoteConfig(settings));
				response.setHeader("content-type", "application/json").end(config);
				return;
			}
			const caller = await callerOf(request);
			const watched = livePathsIn(path);
			if (caller && watched) return sendDocuments(caller, watched, response);
			return answerCall(answers, caller, request, response);
		},
		close: base.close,
	};
}
