import { logFault } from "../outages.ts";

/** Visitors could fill the log by asking wrongly again and again. */
const betweenMs = 600_000;

/** Tells what the accounts' library has to say, each kind of it now and then. */
export function accountsLog(address: string) {
	const toldAt = new Map<string, number>();
	return (_level: string, message: string, ...more: unknown[]): void => {
		const [kind = "", origin] = message.split(/: (.*)/s);
		const now = Date.now();
		if (now - (toldAt.get(kind) ?? 0) < betweenMs) return;
		toldAt.set(kind, now);
		if (kind === "Invalid origin")
			logFault(
				`Nobody can sign in at ${origin?.slice(0, 100)}: PUBLIC_URL names ${address}`,
			);
		else logFault(message, ...more);
	};
}
