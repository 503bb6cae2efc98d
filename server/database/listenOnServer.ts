/*
 * A broken connection leads through `again` to a new call of the same function a second later,
 * until `signal` is aborted; the first call rejects when it can't connect.
 */
import { setTimeout as wait } from "node:timers/promises";
import pg from "pg";
import { noteOutage } from "../outages.ts";

/** Hears a channel on a connection of its own, which is made anew whenever it breaks. */
export async function listenOnServer(
	address: string,
	channel: string,
	hear: (message?: string) => void,
	signal: AbortSignal,
): Promise<void> {
	const client = new pg.Client({ connectionString: address });
	const again = async () => {
		signal.removeEventListener("abort", end);
		if (signal.aborted) return;
		await wait(1000);
		await listenOnServer(address, channel, hear, signal).catch(again);
		hear();
	};
	const end = () => void client.end();
	client.on("error", (error) => noteOutage("DATABASE_URL", error));
	client.on("notification", ({ payload }) => hear(payload));
	await client.connect();
	await client.query(`listen ${pg.escapeIdentifier(channel)}`);
	// Set only once listening works: a connection that fails before that is left to the rejected
	// promise, or `again` could run twice for it.
	client.once("end", again);
	signal.addEventListener("abort", end, { once: true });
}
