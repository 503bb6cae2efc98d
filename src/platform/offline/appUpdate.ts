import { ValueNotifier } from "../notifier.ts";

/** Whether a newer version of the app lies ready; `activateUpdate` starts it. */
export const updateReady = new ValueNotifier(false);

let registration: ServiceWorkerRegistration | undefined;

/** From now on the app starts without a network and learns of newer versions. */
export async function startAppUpdates(): Promise<void> {
	const { serviceWorker } = navigator;
	if (!import.meta.env.PROD || !serviceWorker) return;
	const isFirstVisit = !serviceWorker.controller;
	let isControlled = !isFirstVisit;
	registration = await serviceWorker.register("/service-worker.js");
	if (isFirstVisit) {
		const { active } = await serviceWorker.ready;
		if (active) keepLoadedFiles(active);
	}
	if (registration.waiting) updateReady.value = true;
	registration.addEventListener("updatefound", () => {
		const newer = registration?.installing;
		newer?.addEventListener("statechange", () => {
			if (newer.state === "installed") updateReady.value = true;
		});
	});
	// Another tab has switched to the newer version, unless this is the first one ever.
	serviceWorker.addEventListener("controllerchange", () => {
		if (isControlled) updateReady.value = true;
		isControlled = true;
	});
}

/** Some files come before the worker could keep them for the next start, and some while it takes over. */
function keepLoadedFiles(worker: ServiceWorker): void {
	new PerformanceObserver((loaded) =>
		worker.postMessage(
			loaded.getEntries().map(({ name }) => new URL(name).pathname),
		),
	).observe({ type: "resource", buffered: true });
}

/** Starts the newer version. Whatever is open is loaded again. */
export function activateUpdate(): void {
	const newer = registration?.waiting;
	if (!newer) {
		location.reload();
		return;
	}
	navigator.serviceWorker.addEventListener("controllerchange", () =>
		location.reload(),
	);
	newer.postMessage("take over");
}
