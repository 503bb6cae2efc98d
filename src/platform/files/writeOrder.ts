/**
 * Writes take different times, yet the one asked for last must win. So each
 * gets a number when it begins, and an older one that ends later changes nothing
 * that a newer one has changed.
 */
let last = 0;
const changedBy = new Map<string, number>();

export function beginWrite(): number {
	return ++last;
}

/** Whether something that began later has changed the path or removed its folder. */
export function isOvertaken(path: string, began: number): boolean {
	if ((changedBy.get(path) ?? 0) > began) return true;
	const folder = path.lastIndexOf("/", path.length - 2) + 1;
	return folder > 0 && isOvertaken(path.slice(0, folder), began);
}

export function endWrite(path: string, began: number): void {
	changedBy.set(path, began);
}
