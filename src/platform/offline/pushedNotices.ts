import type { PushedNotice } from "../../../protocol/notices.ts";

interface Page {
	visibilityState: DocumentVisibilityState;
	focus(): Promise<unknown>;
	postMessage(message: unknown): void;
}
interface NoticeEvent extends Event {
	waitUntil(work: Promise<unknown>): void;
	data: { json(): PushedNotice };
	notification: Notification;
}
interface AddressEvent extends Event {
	waitUntil(work: Promise<unknown>): void;
	oldSubscription?: PushSubscription | null;
	newSubscription?: PushSubscription | null;
}
interface Scope extends EventTarget {
	registration: ServiceWorkerRegistration;
	clients: {
		matchAll(which: object): Promise<Page[]>;
		openWindow(address: string): Promise<unknown>;
	};
}
const { registration, clients } = self as unknown as Scope;

/** The app's pages, the one that was seen last first. */
const pages = () =>
	clients.matchAll({ type: "window", includeUncontrolled: true });

/** Part of the service worker: shows what the server sends while nobody looks at the app. */
export function showPushedNotices(): void {
	self.addEventListener("push", (event) => {
		const { data } = event as NoticeEvent;
		(event as NoticeEvent).waitUntil(show(data.json()));
	});
	self.addEventListener("notificationclick", (event) => {
		const { notification } = event as NoticeEvent;
		notification.close();
		(event as NoticeEvent).waitUntil(open(notification.data));
	});
	self.addEventListener("pushsubscriptionchange", (event) => {
		(event as AddressEvent).waitUntil(tellNewAddress(event as AddressEvent));
	});
}

/**
 * Browsers change the address for notices when they like. The app tells the server of it at its
 * start; until then no notice would arrive.
 */
async function tellNewAddress({
	oldSubscription: old,
	newSubscription,
}: AddressEvent): Promise<void> {
	const phone =
		newSubscription ??
		(await registration.pushManager.subscribe({
			userVisibleOnly: true,
			applicationServerKey:
				old?.options.applicationServerKey ?? (await serverKey()),
		}));
	const { endpoint, keys } = phone.toJSON();
	await fetch("/api/call/push_subscribe", {
		method: "POST",
		headers: { "content-type": "application/json" },
		body: JSON.stringify({
			endpoint,
			...keys,
			language: navigator.language,
			renews: old?.endpoint,
		}),
	});
}

async function serverKey(): Promise<string> {
	const answer = await fetch("/api/remote-config");
	return (await answer.json()).push_key;
}

async function show({ text, opens }: PushedNotice): Promise<void> {
	const isInSight = (await pages()).some(
		({ visibilityState }) => visibilityState === "visible",
	);
	// Safari sends nothing more to apps that have kept silent three times.
	const mustShow = !/Chrom|Firefox/.test(navigator.userAgent);
	if (isInSight && !mustShow) return;
	await registration.showNotification(text, {
		tag: opens,
		data: opens,
		icon: "/icons/icon-192.png",
	});
	if (!isInSight) return;
	const shown = await registration.getNotifications({ tag: opens });
	for (const notice of shown) notice.close();
}

async function open(address: string): Promise<void> {
	const [page] = await pages();
	// Notices lead nowhere else, whoever has sent them.
	const { search } = new URL(address, location.origin);
	if (!page) return void (await clients.openWindow(`/${search}`));
	await page.focus();
	page.postMessage({ opens: address });
}
