/*
 * The database and the store of people's files may be away for a while, because they begin
 * anew. What failed by that is nobody's fault: phones ask again, and jobs wait.
 */

let lastAt = Number.NEGATIVE_INFINITY;
/** As long as it lasts, somebody notices it that often: it is told once. */
const betweenNoticesMs = 10_000;

/** The database or the store could not be asked, by the setting that says where it is. */
export function noteOutage(
	setting: "DATABASE_URL" | "DATA_FOLDER" | "S3_URL",
	reason: unknown,
): void {
	if (!wasAwaySince(Date.now() - betweenNoticesMs))
		console.error(
			`What ${setting} names can't be used now: ${sentenceOf(reason)}`,
		);
	lastAt = Date.now();
}

/** Whether what failed since then, in milliseconds since 1970, may work later. */
export const wasAwaySince = (time: number): boolean => lastAt >= time;

/** Tells the operator of a fault, unless it only comes from an outage. */
export function logFault(...said: unknown[]): void {
	if (!wasAwaySince(Date.now() - 1000)) console.error(...said);
}

/** Some errors of connections have no words, but a code or a cause. */
export function sentenceOf(error: unknown): string {
	const { message, code, cause } = Object(error) as NodeJS.ErrnoException;
	const said = message || code || String(error);
	return cause ? `${said} (${sentenceOf(cause)})` : said;
}
