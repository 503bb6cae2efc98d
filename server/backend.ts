import type { IncomingMessage, ServerResponse } from "node:http";
import { join } from "node:path";
import { fromNodeHeaders, toNodeHandler } from "better-auth/node";
import { clientHeader, openAccounts } from "./accounts/accounts.ts";
import { type Answers, answerCall } from "./calls/answerCall.ts";
import { openDatabase } from "./database/database.ts";
import { FileStore } from "./files/fileStore.ts";
import { GifService } from "./gifs/gifService.ts";
import { Jobs } from "./jobs/jobs.ts";
import { sendJobNews } from "./jobs/sendJobNews.ts";
import { mailSender } from "./mail/sendMail.ts";
import type { Settings } from "./settings.ts";

export type Backend = Awaited<ReturnType<typeof openBackend>>;

/** Answers what the app asks of the server itself, all below /api/. */
export async function openBackend(settings: Settings) {
	const base = await openDatabase(settings);
	const files = new FileStore(join(settings.folder, "files"), settings.secret);
	const jobs = await Jobs.open(base, files);
	const accounts = await openAccounts(
		settings,
		base.database,
		mailSender(settings),
		{
			joined: (guest, account) => jobs.moveAll(guest, account),
			async deleted(account) {
				await jobs.deleteAll(account);
				await files.delete(`users/${account}`);
			},
		},
	);
	const answerAccounts = toNodeHandler(accounts);
	const gifs = new GifService(settings);
	const answers: Answers = {
		s3_upload_url: async ({ paths }, caller) => {
			const urlOf = (path: string) =>
				files.addressFor("PUT", `users/${caller}/${path}`);
			return { urls: Object.fromEntries(paths.map((it) => [it, urlOf(it)])) };
		},
		job_create: async ({ route, path_in_video }, caller) => ({
			job_id: await jobs.create(caller, route, path_in_video),
		}),
		job_cancel: async ({ job_id }, caller) => {
			await jobs.cancel(caller, job_id);
			return {};
		},
	};

	async function callerOf(request: IncomingMessage) {
		const headers = fromNodeHeaders(request.headers);
		return (await accounts.api.getSession({ headers }))?.user.id;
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
			if (path.startsWith("/api/files/"))
				return files.answer(request, response);
			response.setHeader("cache-control", "no-store");
			const caller = await callerOf(request);
			const [, job] = /^\/api\/jobs\/([\da-f-]{36})$/.exec(path) ?? [];
			if (job && caller) return sendJobNews(jobs, caller, job, response);
			return answerCall(answers, caller, request, response);
		},
		close: base.close,
	};
}
