import { CloudOfflineError } from "./storage/cloudStorage.ts";

/** The server did not answer in time. */
export class CloudTimeoutError extends Error {
	override name = "CloudTimeoutError";
	readonly code = "timeout";
}

const answerLimitMs = 30_000;

/** Asks our own server for something; fails when there is no connection or no answer in time. */
export async function askServer(
	path: string,
	data?: object,
	headers: Record<string, string> = {},
	stop?: AbortSignal,
): Promise<Response> {
	const limit = AbortSignal.timeout(answerLimitMs);
	let response: Response;
	try {
		response = await fetch(path, {
			method: data ? "POST" : "GET",
			headers: data
				? { ...headers, "content-type": "application/json" }
				: headers,
			body: data && JSON.stringify(data),
			signal: stop ? AbortSignal.any([stop, limit]) : limit,
		});
	} catch (error) {
		stop?.throwIfAborted();
		if (error instanceof DOMException && error.name === "TimeoutError")
			// What stands behind it may be the key of a mailed link, and this is logged.
			throw new CloudTimeoutError(`No answer from ${path.split("?")[0]}`);
		throw new CloudOfflineError(error);
	}
	if (isFromProxy(response))
		throw new CloudOfflineError(new Error(`HTTP ${response.status}`));
	return response;
}

/** What stands before a server answers for it while that begins anew; its own answers are JSON. */
const isFromProxy = ({ status, headers }: Response): boolean =>
	[502, 503, 504].includes(status) &&
	!headers.get("content-type")?.includes("json");
