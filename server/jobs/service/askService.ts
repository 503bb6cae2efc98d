import { setTimeout as wait } from "node:timers/promises";
import { jobStatus } from "../../../protocol/jobs.ts";
import type { AiService } from "../../settings.ts";

/** The operator's service gave nothing; the status tells people what they can do about it. */
export class ServiceError extends Error {
	constructor(
		readonly status: (typeof jobStatus)[
			| "refused"
			| "busy"
			| "unavailable"
			| "noResult"],
		message: string,
	) {
		super(message);
	}
}

export interface Asking {
	service?: AiService;
	signal: AbortSignal;
	/** Hears that the service may have begun, and when it has not (see `OpenJob`). */
	noteAtService(id: string | null): Promise<boolean>;
}

/** A service that is silent for so long does not answer any more. */
const longestMs = 4 * 60_000;
const mostAttempts = 4;
const longestPauseSec = 20;

/** What services say of wishes that they don't fulfil. */
const refusal = /moderation|content.?policy|content.?filter|safety|nsfw/i;

/**
 * Asks the operator's service for something, and again where it has no time just now. What it
 * doesn't do is a `ServiceError`. Without a `body`, it is only looked up: that can be done
 * again after any lost answer, and what was begun there need not begin anew.
 */
export async function askService(
	{ service, signal, noteAtService }: Asking,
	path: `/v1/${string}`,
	body?: FormData | object,
): Promise<Response> {
	if (!service) throw new ServiceError(jobStatus.unavailable, "There is none");
	const isForm = body instanceof FormData;
	const headers: Record<string, string> = {};
	if (service.key) headers.authorization = `Bearer ${service.key}`;
	if (body && !isForm) headers["content-type"] = "application/json";
	for (let attempt = 1; ; attempt++) {
		// Before, or whoever cancels just now would have it made for nothing.
		if (body && !(await noteAtService("")))
			throw new Error("Nobody wants this any more");
		const response = await fetchFrom(`${service.address}${path}`, signal, {
			method: body ? "POST" : "GET",
			headers,
			body: isForm ? body : body && JSON.stringify(body),
		}).catch((error) => {
			if (body || signal.aborted || attempt === mostAttempts) throw error;
		});
		if (response?.ok) return response;
		if (body) await noteAtService(null);
		if (response) {
			const said = await response.text().catch(() => "");
			const error = errorFor(response.status, said);
			const isPassing =
				error.status === jobStatus.busy || (!body && response.status >= 500);
			if (!isPassing || attempt === mostAttempts) throw error;
		}
		const asked = Number(response?.headers.get("retry-after"));
		const seconds = Math.min(longestPauseSec, asked || 2 ** attempt);
		await wait(seconds * 1000, undefined, { signal });
	}
}

/** Fetches what the service has made, which may lie on another server. */
export async function fetchFrom(
	address: string,
	signal: AbortSignal,
	init: RequestInit = {},
): Promise<Response> {
	const limit = AbortSignal.timeout(longestMs);
	try {
		return await fetch(address, {
			...init,
			signal: AbortSignal.any([signal, limit]),
		});
	} catch (error) {
		signal.throwIfAborted();
		const reason = (error as Error).cause ?? error;
		throw new ServiceError(jobStatus.unavailable, `No answer: ${reason}`);
	}
}

function errorFor(status: number, said: string): ServiceError {
	const message = `The service answered with ${status}: ${said.slice(0, 500)}`;
	if (status >= 400 && status < 500 && refusal.test(said))
		return new ServiceError(jobStatus.refused, message);
	// An account without money is no matter of minutes.
	const isBusy = status === 429 && !/insufficient_quota|billing/i.test(said);
	return new ServiceError(
		isBusy || status === 503 ? jobStatus.busy : jobStatus.unavailable,
		message,
	);
}
