import type {
	CallAnswers,
	CallData,
	CallFailure,
	CallName,
} from "../../protocol/calls.ts";
import { askAsVisitor } from "./askAsVisitor.ts";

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
	/** The server hears that nobody waits for it any more. */
	stop?: AbortSignal,
): Promise<CallAnswers[Name]> {
	const response = await askAsVisitor(`/api/call/${name}`, data, stop);
	const answer = await response.json().catch(() => undefined);
	if (response.ok && answer !== undefined) return answer;
	const { code, message }: Partial<CallFailure> = answer ?? {};
	throw new CloudFunctionException(
		message ?? `Failed to call cloud function ${name}: ${response.status}`,
		code,
	);
}
