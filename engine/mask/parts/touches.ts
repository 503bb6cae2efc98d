/** Whether a place of a mask lies beside what is there. */
export function touches(
	isThere: readonly boolean[],
	width: number,
	at: number,
): boolean {
	const x = at % width;
	return Boolean(
		isThere[at - width] ||
			isThere[at + width] ||
			(x > 0 && isThere[at - 1]) ||
			(x < width - 1 && isThere[at + 1]),
	);
}
