/*
 * The database and the store of people's files may be away for a while, because they begin
 * anew. What failed by that is nobody's fault: phones ask again, and jobs wait.
 */

let lastAt = Number.NEGATIVE_INFINITY;

/** The database or the store could not be asked. */
export function noteOutage(): void {
	lastAt = Date.now();
}

/** Whether what failed since then, in milliseconds since 1970, may work later. */
export const wasAwaySince = (time: number): boolean => lastAt >= time;
