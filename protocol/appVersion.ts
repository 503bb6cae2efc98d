/** Major, minor and patch, and the build after "+"; nothing for what is no version. */
function numbersOf(version: string): number[] | undefined {
	const [name = "", ...rest] = version.split("+");
	const parts = (name.split("-", 1)[0] as string).split(".").slice(0, 3);
	const numbers = parts.map((part) =>
		/^\d+$/.test(part) ? Number(part) : NaN,
	);
	if (numbers.some(Number.isNaN)) return undefined;
	const build = (rest.join("+").split("-", 1)[0] as string).trim();
	while (numbers.length < 3) numbers.push(0);
	return [...numbers, /^\d+$/.test(build) ? Number(build) : 0];
}

/** Whether the app is older than what is asked for; what is no version asks for nothing. */
export function isAppVersionBelow(
	version: string | undefined,
	least: string | undefined,
): boolean {
	const ours = version && numbersOf(version);
	const theirs = least && numbersOf(least);
	if (!ours || !theirs) return false;
	const differs = ours.findIndex((number, at) => number !== theirs[at]);
	return (
		differs >= 0 && (ours[differs] as number) < (theirs[differs] as number)
	);
}
