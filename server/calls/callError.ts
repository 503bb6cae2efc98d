/** A call that cannot be answered, with what the app may react to. */
export class CallError extends Error {
	constructor(
		readonly status: number,
		readonly code: string,
		message: string,
	) {
		super(message);
	}
}
