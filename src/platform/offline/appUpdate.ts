import { ValueNotifier } from "../notifier.ts";

/** Whether the device has a newer version of the app than this page: loading it again starts that one. */
export const updateReady = new ValueNotifier(false);

/** From now on the app starts without a network and learns of newer versions. */
export async function startAppUpdates(): Promise<void> {
	const { serviceWorker } = navigator;
	if (!import.meta.env.PROD || !serviceWorker) return;
	const isFirstVisit = !serviceWorker.controller;
	let isControlled = !isFirstVisit;
	serviceWorker.addEventListener("controllerchange", () => {
		if (isControlled) updateReady.value = true;
		isControlled = true;
	});
	await serviceWorker.register("/service-worker.js");
	if (!isFirstVisit) return;
	const { active } = await serviceWorker.ready;
	if (active) keepLoadedFiles(active);
}

/** Some files come before the worker could keep them for the next start, and some while it takes over. */
function keepLoadedFiles(worker: ServiceWorker): void {
	new PerformanceObserver((loaded) =>
		worker.postMessage(
			loaded
				.getEntries()
				.map(({ name }) => new URL(name))
				// Content that was asked for by its version is kept already.
				.filter(({ search }) => !search)
				.map(({ pathname }) => pathname),
		),
	).observe({ type: "resource", buffered: true });
}
