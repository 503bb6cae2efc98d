import { onceConnected } from "../../ui/process/onceConnected.ts";
import { loadFfmpeg } from "./ffmpegSession.ts";

/** Tells the user where fetching it takes a connection, and waits for one. */
export async function whenFfmpegIsThere(signal: AbortSignal): Promise<void> {
	await onceConnected(loadFfmpeg, signal);
}
