import type { IncomingMessage, ServerResponse } from "node:http";
import { fromNodeHeaders, toNodeHandler } from "better-auth/node";
import { sql } from "kysely";
import { livePathsIn } from "../protocol/documents.ts";
import { remoteConfigPath } from "../protocol/remoteConfig.ts";
import { refusalOf } from "./accounts/accountPaths.ts";
import {
	type Caller,
	clientHeader,
	openAccounts,
	updateAccountTables,
} from "./accounts/accounts.ts";
import { EndedSessions } from "./accounts/endedSessions.ts";
import { Forgotten } from "./accounts/forgotten.ts";
import { type Answers, answerCall } from "./calls/answerCall.ts";
import { FairTurns } from "./calls/fairTurns.ts";
import { networkOf } from "./calls/networkOf.ts";
import { readBody } from "./calls/readBody.ts";
import { storableJson } from "./calls/storableJson.ts";
import { Credits } from "./credits/credits.ts";
import { type OpenDatabase, openDatabase } from "./database/database.ts";
import { OwnCare } from "./database/ownCare.ts";
import { updateTables } from "./database/updateTables.ts";
import { type LiveDocument, LiveDocuments } from "./documents/liveDocuments.ts";
import { checkRoom } from "./files/diskRoom.ts";
import { openFileStore } from "./files/openFileStore.ts";
import { PeoplesFiles } from "./files/peoplesFiles.ts";
import { GifService } from "./gifs/gifService.ts";
import { Jobs } from "./jobs/jobs.ts";
import { checkService } from "./jobs/service/checkService.ts";
import { mailSender } from "./mail/sendMail.ts";
import { Notices } from "./notices/notices.ts";
import { Health } from "./operator/health.ts";
import { Moderation } from "./operator/moderation.ts";
import { operatorsEar } from "./operator/tellOperator.ts";
import { logFault, sentenceOf, wasAwaySince } from "./outages.ts";
import { Pages } from "./pages/pages.ts";
import { People } from "./people/people.ts";
import { RemoteConfig } from "./remoteConfig.ts";
import { Reports } from "./reports/reports.ts";
import type { Room } from "./rooms.ts";
import type { Settings } from "./settings.ts";
import { Shelf } from "./store/shelf.ts";
import { Store } from "./store/store.ts";
import { ToolPrices } from "./store/toolPrices.ts";
import { Templates } from "./templates/templates.ts";
import { Usage } from "./usage/usage.ts";

const accountsPath = "/api/auth/";

/** What waits for phones and other services, and hardly ever for us. */
const isTransfer = (path: string) => /^\/api\/(files|gifs)\b/.test(path);
const mostTransfers = 100;

export type Backend = Awaited<ReturnType<typeof openBackend>>;

/** Answers what the app asks of the server itself, all below /api/. */
export async function openBackend(settings: Settings) {
	const base = await openDatabase(settings);
	const rooms: Room[] = [];
	const close = async () => {
		for (const room of rooms) await room.close?.();
		await base.close();
	};
	try {
		return { ...(await openRooms(settings, base, rooms)), close };
	} catch (error) {
		// Whoever tries again finds nothing of this.
		await close().catch(() => {});
		throw error;
	}
}

async function openRooms(
	settings: Settings,
	base: OpenDatabase,
	rooms: Room[],
) {
	const open = <Opened extends Room>(room: Opened): Opened => {
		rooms.push(room);
		return room;
	};
	const sendMail = mailSender(settings);
	const accounts = await openAccounts(settings, base.database, sendMail, {
		async joined(guest, account) {
			for (const room of rooms) await room.joined?.(guest, account);
		},
		async deleted(account) {
			for (const room of rooms) await room.deleted?.(account);
		},
	});
	await updateTables(base.database, (step) =>
		updateAccountTables(accounts, step),
	);
	open(new OwnCare(base));
	const documents = await LiveDocuments.open(base);
	const endedSessions = await EndedSessions.open(base, (session) => {
		if (session) documents.endStreams([session]);
		else endUnheard().catch(logFault);
	});
	const notices = open(await Notices.open(base, settings));
	open(new Usage(base.database, settings));
	open(new Pages(settings));
	const fileStore = openFileStore(settings);
	// People can be served before it is there, but a wrong key shall be known at once.
	Promise.all([fileStore.check(), checkRoom(settings.folder)])
		.then(() => fileStore.checkPages?.(settings.address))
		.catch((error) => logFault(sentenceOf(error)));
	if (settings.aiService) void checkService(settings.aiService);
	open(new Health(base.database, fileStore, settings.folder));
	const files = open(
		new PeoplesFiles(
			base.database,
			fileStore,
			settings.address,
			operatorsEar(settings, sendMail),
		),
	);
	const shelf = new Shelf(settings);
	const store = open(
		await Store.open(base.database, shelf, settings, sendMail),
	);
	const jobs = open(await Jobs.open(base, files, store, settings));
	const credits = open(new Credits(base.database, settings.welcomeGift, shelf));
	const toolPrices = open(new ToolPrices(base.database, shelf, store));
	const reports = open(new Reports(base.database, settings, sendMail));
	const people = open(new People(base.database));
	open(new GifService(settings));
	const templates = open(new Templates(base.database, files, settings));
	open(new Moderation(base.database, settings));
	open(new Forgotten(base.database));
	const answers: Answers = {
		...templates.answers,
		...files.answers,
		...jobs.answers,
		...credits.answers,
		...store.answers,
		...toolPrices.answers,
		...reports.answers,
		...people.answers,
		...notices.answers,
	};
	const remoteConfig = new RemoteConfig(settings);
	const answerAccounts = toNodeHandler(async (request) => {
		const askedAt = Date.now();
		let fault: unknown;
		const answer = await accounts.handler(request).catch((error) => {
			fault = error;
			return new Response(null, { status: 500 });
		});
		if (answer.status !== 500) return answer;
		if (wasAwaySince(askedAt)) return new Response(null, { status: 503 });
		console.error(fault ?? (await answer.clone().text()));
		return answer;
	});
	const turns = new FairTurns();
	const transfers = new FairTurns(mostTransfers);
	const addresses = Object.entries(
		Object.assign({}, ...rooms.map((room) => room.addresses)) as NonNullable<
			Room["addresses"]
		>,
	);

	/** Whoever is signed out hears nothing more, also when the database could not tell of it. */
	async function endUnheard(): Promise<void> {
		const { sessions } = documents;
		const known = base.database.selectFrom("session").select("id");
		const left = await known
			.where(sql<boolean>`id = any(${sessions})`)
			.execute();
		const living = new Set(left.map(({ id }) => id));
		documents.endStreams(sessions.filter((session) => !living.has(session)));
	}

	async function config(): Promise<object> {
		const ofRooms = rooms.map((room) => room.config?.());
		return Object.assign(
			{},
			...(await Promise.all([remoteConfig.read(), ...ofRooms])),
		);
	}

	async function callerOf(
		request: IncomingMessage,
	): Promise<Caller | undefined> {
		const headers = fromNodeHeaders(request.headers);
		const { user, session } =
			(await accounts.api.getSession({
				headers,
				query: { disableCookieCache: !endedSessions.areKnown },
			})) ?? {};
		const isSignedIn = user && session && !endedSessions.has(session.id);
		return isSignedIn
			? {
					id: user.id,
					session: session.id,
					email: user.email,
					isVerified: user.emailVerified,
					isGuest: Boolean(user.isAnonymous),
					network: String(request.headers[clientHeader]),
				}
			: undefined;
	}

	function documentFor(caller: Caller, path: string): LiveDocument | undefined {
		for (const room of rooms) {
			const found = room.documentFor?.(caller, path);
			if (found) return found;
		}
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
			documents.send(caller, Object.fromEntries(found), response);
		else response.writeHead(404).end();
	}

	async function answerInTurn(
		path: string,
		body: string,
		request: IncomingMessage,
		response: ServerResponse,
	): Promise<void> {
		if (path.startsWith(accountsPath)) {
			const refusal = refusalOf(
				path.slice(accountsPath.length),
				request.headers["content-type"],
				body,
			);
			if (refusal) return void response.writeHead(refusal).end();
			if (!/^(GET|POST)$/.test(request.method ?? ""))
				return void response.writeHead(405).end();
			// Whatever somebody calls us: a name that is none would fill the log.
			request.headers.host = new URL(settings.address).host;
			delete request.headers["x-forwarded-proto"];
			return answerAccounts(
				Object.assign(request, { body: storableJson(body) || undefined }),
				response,
			);
		}
		response.setHeader("cache-control", "no-store");
		if (path === remoteConfigPath) {
			response
				.setHeader("content-type", "application/json")
				.end(JSON.stringify(await config()));
			return;
		}
		const caller = await callerOf(request);
		const watched = livePathsIn(path);
		if (caller && watched) return sendDocuments(caller, watched, response);
		return answerCall(answers, caller, request, body, response);
	}

	return {
		async answer(
			request: IncomingMessage,
			response: ServerResponse,
		): Promise<void> {
			response.setHeader("x-content-type-options", "nosniff");
			// Only a proxy on this machine reaches us, and puts its own word last.
			const via = String(request.headers["x-forwarded-for"] ?? "");
			const address =
				via.split(",").at(-1)?.trim() || request.socket.remoteAddress || "";
			const network = networkOf(address);
			request.headers[clientHeader] = network;
			// It is stored with each session.
			request.headers["user-agent"] &&= request.headers["user-agent"].slice(
				0,
				300,
			);
			const path = request.url ?? "";
			const [, own] = addresses.find(([start]) => path.startsWith(start)) ?? [];
			const isPart = own && isTransfer(path);
			const body = isPart ? "" : await readBody(request);
			if (body === undefined) {
				response.writeHead(413, { connection: "close" }).end();
				return;
			}
			const hasAnswered = await (isPart ? transfers : turns).run(network, () =>
				own
					? own(request, response, () => callerOf(request))
					: answerInTurn(path, body, request, response),
			);
			if (!hasAnswered) response.writeHead(429).end();
		},
		/** Phones then listen to another server, or to this one once it is back. */
		endStreams: () => documents.endStreams(),
		database: base.database,
	};
}
