import type {
	CallAnswers,
	CallData,
	CallFailure,
	CallName,
} from "../../protocol/calls.ts";
import { ensureSignedIn, renewSignIn } from "./account/account.ts";
import { askServer } from "./askServer.ts";

/** The server refused a call. */
export class CloudFunctionException extends Error {
	override name = "CloudFunctionException";
	constructor(
		message: string,
		readonly code?: string,
	) {
		super(message);
	}
}

/** One of the things that our server does, with data and answer of their own types. */
export async function callCloudFunction<Name extends CallName>(
	name: Name,
	data: CallData<Name>,
): Promise<CallAnswers[Name]> {
	await ensureSignedIn();
	let response = await askServer(`/api/call/${name}`, data);
	if (response.status === 401) {
		await renewSignIn();
		response = await askServer(`/api/call/${name}`, data);
	}
	const answer = await response.json().catch(() => undefined);
	if (response.ok && answer !== undefined) return answer;
	const { code, message }: Partial<CallFailure> = answer ?? {};
	throw new CloudFunctionException(
		message ?? `Failed to call cloud function ${name}: ${response.status}`,
		code,
	);
}
