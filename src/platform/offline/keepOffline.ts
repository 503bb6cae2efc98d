import { OrderedTaskQueue } from "../orderedTaskQueue.ts";
import { savesData } from "./savesData.ts";

const batch = 20;
const pauseMs = 1500;

type Paths = () => Promise<string[]>;

const turns = new OrderedTaskQueue();
const begun = new Set<Paths>();

/**
 * Fetches files that the app ships before anybody asks for them, so that they are there
 * without a network too. Few at a time: whatever the user does comes first.
 */
export async function keepOffline(paths: Paths): Promise<void> {
	const worker = navigator.serviceWorker?.controller;
	if (!worker || begun.has(paths) || savesData()) return;
	begun.add(paths);
	await turns.enqueueSerialTask(async () => {
		// Without a connection there may be no list yet: the next one who needs them asks again.
		const left = await paths().catch(() => undefined);
		if (!left) begun.delete(paths);
		while (left?.length) {
			await new Promise((rested) => setTimeout(rested, pauseMs));
			if (document.hidden) continue;
			worker.postMessage(
				left.splice(0, batch).map((path) => encodeURI(`/${path}`)),
			);
		}
	});
}
