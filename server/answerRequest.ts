import type { IncomingMessage, ServerResponse } from "node:http";

/**
 * Answers what the app asks of the server itself, all below /api/. Everything
 * else is a file of the app: false.
 */
export async function answerRequest(
	request: IncomingMessage,
	response: ServerResponse,
): Promise<boolean> {
	if (!request.url?.startsWith("/api/")) return false;
	response.writeHead(404, { "content-type": "application/json" });
	response.end(JSON.stringify({ message: "There is nothing here" }));
	return true;
}
