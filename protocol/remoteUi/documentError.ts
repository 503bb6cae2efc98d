/** A document is wrong; says where, and what to do about it. */
export class DocumentError extends Error {
	override name = "DocumentError";

	constructor(
		text: string,
		/** In characters from the beginning. */
		offset: number,
		problem: string,
	) {
		const before = text.slice(0, offset).split("\n");
		const column = (before.at(-1)?.length ?? 0) + 1;
		super(`Line ${before.length}, column ${column}: ${problem}`);
	}
}
