import { logInfo } from "../log/appLog.ts";
import { ValueNotifier } from "../notifier.ts";

/** Whether the device has a newer version of the app than this page: loading it again starts that one. */
export const updateReady = new ValueNotifier(false);

const tryAgainMs = 2000;
/** Between two tries to fetch the whole app. */
const pauseMs = 30_000;

/** Where this page came from. Until a slow phone has started the app, that may have changed. */
const broughtBy = globalThis.navigator?.serviceWorker?.controller;

/** From now on the app starts without a network and learns of newer versions. */
export async function startAppUpdates(): Promise<void> {
	const { serviceWorker } = navigator;
	if (!import.meta.env.PROD || !serviceWorker) return;
	let current = broughtBy;
	const follow = () => {
		const { controller } = serviceWorker;
		if (current && controller !== current) updateReady.value = true;
		current = controller;
	};
	serviceWorker.addEventListener("controllerchange", follow);
	follow();
	await install(serviceWorker);
	if (broughtBy) return;
	const { active } = await serviceWorker.ready;
	if (active) keepLoadedFiles(active);
}

/** The network may be gone, or go, before the whole app is on the device: then it is fetched later. */
async function install(serviceWorker: ServiceWorkerContainer): Promise<void> {
	for (;;) {
		try {
			const registration = await serviceWorker.register("/service-worker.js");
			registration.addEventListener("updatefound", () => hurry(registration));
			hurry(registration);
			if (await isInstalled(registration)) return;
			logInfo("The app isn't whole on this device yet");
		} catch (error) {
			logInfo(`The app can't be kept on this device yet: ${error}`);
		}
		await new Promise((done) => {
			setTimeout(done, pauseMs);
			addEventListener("online", done, { once: true });
		});
	}
}

/** Resolves once this device has a version of the app, or the one that came was given up. */
async function isInstalled({
	active,
	installing,
	waiting,
}: ServiceWorkerRegistration): Promise<boolean> {
	const coming = installing ?? waiting;
	if (active || !coming) return Boolean(active);
	while (coming.state !== "activated" && coming.state !== "redundant")
		await new Promise((done) =>
			coming.addEventListener("statechange", done, { once: true }),
		);
	return coming.state === "activated";
}

/**
 * A newer version that finds the older one busy waits, sometimes for minutes after that has
 * finished: it has to try again.
 */
function hurry(registration: ServiceWorkerRegistration): void {
	const timer = setInterval(() => {
		const { installing, waiting } = registration;
		waiting?.postMessage("take over");
		if (!installing && !waiting) clearInterval(timer);
	}, tryAgainMs);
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
