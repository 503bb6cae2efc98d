const batch = 20;
const pauseMs = 1500;

let isKeeping = false;

/**
 * Fetches files that the app ships before anybody asks for them, so that they are there
 * without a network too. Few at a time: whatever the user does comes first.
 */
export async function keepOffline(
	paths: () => Promise<string[]>,
): Promise<void> {
	const worker = navigator.serviceWorker?.controller;
	const connection = (navigator as { connection?: { saveData?: boolean } })
		.connection;
	if (!worker || isKeeping || connection?.saveData) return;
	isKeeping = true;
	// Without a connection there may be no list yet: the next editor that opens asks again.
	const left = await paths().catch(() => undefined);
	if (!left) {
		isKeeping = false;
		return;
	}
	while (left.length) {
		await new Promise((rested) => setTimeout(rested, pauseMs));
		if (document.hidden) continue;
		worker.postMessage(
			left.splice(0, batch).map((path) => encodeURI(`/${path}`)),
		);
	}
}
