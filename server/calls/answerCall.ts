import type { IncomingMessage, ServerResponse } from "node:http";
import {
	type CallAnswers,
	type CallFailure,
	type CallName,
	type CheckedData,
	callData,
} from "../../protocol/calls.ts";
import type { Caller } from "../accounts/accounts.ts";
import { hasNoAccount } from "../database/hasNoAccount.ts";
import { wasAwaySince } from "../outages.ts";
import { CallError } from "./callError.ts";
import { storableJson } from "./storableJson.ts";

export type Answers = {
	[Name in CallName]: (
		data: CheckedData<Name>,
		caller: Caller,
		/** Aborted when nobody waits for the answer any more. */
		gone: AbortSignal,
	) => Promise<CallAnswers[Name]>;
};

type Answer = (
	data: unknown,
	caller: Caller,
	gone: AbortSignal,
) => Promise<unknown>;

/** POST /api/call/NAME with the call's data as JSON. Fails where it may work later. */
export async function answerCall(
	answers: Answers,
	caller: Caller | undefined,
	request: IncomingMessage,
	body: string,
	response: ServerResponse,
): Promise<void> {
	const askedAt = Date.now();
	const send = (status: number, content: unknown) =>
		response
			.writeHead(status, { "content-type": "application/json" })
			.end(JSON.stringify(content));
	try {
		const name = request.url?.replace("/api/call/", "") ?? "";
		if (request.method !== "POST" || !Object.hasOwn(callData, name))
			throw new CallError(404, "not-found", "There is nothing here");
		if (!caller)
			throw new CallError(401, "unauthenticated", "Nobody is signed in");
		// A form of another site can't send this.
		if (request.headers["content-type"] !== "application/json")
			throw new CallError(415, "invalid-argument", "This is not JSON");
		const call = name as CallName;
		const data = callData[call].safeParse(parsed(body));
		if (!data.success)
			throw new CallError(422, "invalid-argument", "These data don't fit");
		const answer = answers[call] as Answer;
		const gone = new AbortController();
		response.once("close", () => gone.abort());
		send(200, await answer(data.data, caller, gone.signal));
	} catch (error) {
		const reason =
			error instanceof CallError
				? error
				: hasNoAccount(error)
					? new CallError(401, "unauthenticated", "This account has ended")
					: undefined;
		if (!reason && wasAwaySince(askedAt)) throw error;
		if (!reason) console.error(error);
		const { status, code, message } =
			reason ?? new CallError(500, "internal", "This did not work");
		send(status, { code, message } satisfies CallFailure);
	}
}

/** A letter that is none: no phone writes it. */
const nothing = /(?<!\\)(?:\\\\)*\\u0000/;

/** Nothing for what is no JSON. */
function parsed(text: string): unknown {
	if (nothing.test(text)) return undefined;
	try {
		return JSON.parse(storableJson(text));
	} catch {
		return undefined;
	}
}
