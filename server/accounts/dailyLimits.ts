/** So often a day all phones of one network may do what is kept here for long, or sends mails. */
const mostADay: Record<string, number> = {
	"/sign-in/anonymous": 10_000,
	"/sign-in/magic-link": 2000,
	"/sign-up/email": 2000,
	"/send-verification-email": 2000,
	"/request-password-reset": 2000,
};
const dayMs = 24 * 3600_000;

/** Counts what would fill the disk, or give the operator's mails a bad name, if somebody went on with it. */
export class DailyLimits {
	readonly #counts = new Map<string, number>();
	#day = 0;

	/** Whether a network may do this once more today; it counts then. */
	allows(path: string, network: string): boolean {
		const most = mostADay[path];
		if (most === undefined) return true;
		const day = Math.floor(Date.now() / dayMs);
		if (day !== this.#day) this.#counts.clear();
		this.#day = day;
		const name = `${path} ${network}`;
		const count = (this.#counts.get(name) ?? 0) + 1;
		if (count > most) return false;
		this.#counts.set(name, count);
		return true;
	}
}
