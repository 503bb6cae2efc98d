/**
 * The pixels around an edge that `take` wants, each once it is asked for: the next edge of
 * something that grows.
 */
export function ringAround(
	edge: readonly number[],
	width: number,
	ring: number,
	take: (to: number, from: number) => boolean,
): number[] {
	const next: number[] = [];
	// Taking corners every other time keeps it round.
	const corners =
		ring % 2 ? [-width - 1, -width + 1, width - 1, width + 1] : [];
	for (const at of edge)
		for (const step of [-1, 1, -width, width, ...corners]) {
			const to = at + step;
			const isAcross = Math.abs((to % width) - (at % width)) > 1;
			if (!isAcross && take(to, at)) next.push(to);
		}
	return next;
}
