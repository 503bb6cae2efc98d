/** Below 0 where `a` is the older one; what is missing or no number counts as 0. */
export function compareVersions(a: string, b: string): number {
	const [first, second] = [a, b].map((version) =>
		version.split(".").map((part) => Number.parseInt(part, 10) || 0),
	) as [number[], number[]];
	for (let at = 0; at < Math.max(first.length, second.length); at++) {
		const difference = (first[at] ?? 0) - (second[at] ?? 0);
		if (difference) return difference;
	}
	return 0;
}
