import type { IncomingMessage, ServerResponse } from "node:http";
import { toNodeHandler } from "better-auth/node";
import { openAccounts } from "./accounts/accounts.ts";
import { openDatabase } from "./database/database.ts";
import { GifService } from "./gifs/gifService.ts";
import { mailSender } from "./mail/sendMail.ts";
import type { Settings } from "./settings.ts";

export type Backend = Awaited<ReturnType<typeof openBackend>>;

/** Answers what the app asks of the server itself, all below /api/. */
export async function openBackend(settings: Settings) {
	const database = await openDatabase(settings);
	const accounts = await openAccounts(settings, database, mailSender(settings));
	const answerAccounts = toNodeHandler(accounts);
	const gifs = new GifService(settings);
	return {
		async answer(
			request: IncomingMessage,
			response: ServerResponse,
		): Promise<void> {
			response.setHeader("x-content-type-options", "nosniff");
			if (request.url?.startsWith("/api/auth/"))
				return answerAccounts(request, response);
			if (/^\/api\/gifs\b/.test(request.url ?? ""))
				return gifs.answer(request, response);
			response.writeHead(404, { "content-type": "application/json" });
			response.end(JSON.stringify({ message: "There is nothing here" }));
		},
		close: () => database.destroy(),
	};
}
