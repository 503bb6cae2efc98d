import { once } from "node:events";
import { createServer, type RequestListener, type Server } from "node:http";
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
	const server = createServer(answer);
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
