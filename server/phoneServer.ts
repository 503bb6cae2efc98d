import { once } from "node:events";
import {
	createServer,
	type RequestListener,
	type Server,
	type ServerResponse,
} from "node:http";
import type { Socket } from "node:net";
import { setTimeout as wait } from "node:timers/promises";

/** Whoever says nothing for so long has gone. */
const longestSilenceMs = 90_000;

/** Each connection may open a file, and the database has some of its own: without any left, the server would end. */
function mostConnections(): number {
	const { userLimits } = process.report.getReport() as {
		userLimits?: { open_files?: { soft: number | "unlimited" } };
	};
	return Math.floor(Number(userLimits?.open_files?.soft) / 3) || 20_000;
}

/** Slow phones get their time, and what hangs is ended. */
export function createPhoneServer(
	answer: RequestListener,
	silenceMs = longestSilenceMs,
) {
	const latest = new WeakMap<Socket, ServerResponse>();
	const server = createServer((request, response) => {
		// Without anybody who hears of it, an error of a stream ends the whole server.
		request.on("error", () => {});
		response.on("error", console.error);
		const { socket } = request;
		const before = latest.get(socket);
		latest.set(socket, response);
		// No browser and no proxy asks on before it has its answer. What waits behind one that
		// never ends would be worked on for nobody, and not even be told that all have gone.
		if (before && !before.writableFinished) socket.destroy();
		else answer(request, response);
	});
	server.timeout = silenceMs;
	server.maxConnections = mostConnections();
	// Longer than proxies keep their connections: they would send into one that just closed.
	server.keepAliveTimeout = 75_000;
	// A part of a film may take longer than the five minutes that Node grants.
	server.requestTimeout = 0;
	return server;
}

/** Those who stop servers wait ten seconds for them, and jobs have to be left, too. */
const longestFarewellMs = 5000;

/** Takes nobody in any more, and gives those who have asked the time to be answered. */
export async function finishAnswers(server: Server): Promise<void> {
	const hasClosed = once(server, "close");
	server.close();
	const leaving = setInterval(() => server.closeIdleConnections(), 50);
	await Promise.race([hasClosed, wait(longestFarewellMs)]);
	clearInterval(leaving);
	server.closeAllConnections();
}
