import { signOut } from "../backend/account/account.ts";
import { logWarning } from "../platform/log/appLog.ts";

/** What is stored on this device, and how it goes. The account and its files on the server stay. */
const steps: Record<string, () => Promise<unknown>> = {
	"the session": signOut,
	"settings and lists": clearDatabases,
	"projects and files": clearFiles,
	"kept downloads": clearCaches,
	"the appearance": async () => localStorage.clear(),
};

/** Takes everything from this device; what fails holds up nothing else. Gives the names of what is left. */
export async function resetAppData(): Promise<string[]> {
	const left: string[] = [];
	for (const [name, clear] of Object.entries(steps))
		try {
			await clear();
		} catch (error) {
			logWarning(`The reset could not clear ${name}`, error);
			left.push(name);
		}
	return left;
}

/** They stay open in this page and others, so that they can only be emptied. */
async function clearDatabases(): Promise<void> {
	for (const { name } of await indexedDB.databases()) {
		if (!name) continue;
		const database = await asPromise(indexedDB.open(name));
		const tables = [...database.objectStoreNames];
		if (tables.length) {
			const transaction = database.transaction(tables, "readwrite");
			await Promise.all(
				tables.map((table) =>
					asPromise(transaction.objectStore(table).clear()),
				),
			);
		}
		database.close();
	}
}

async function clearFiles(): Promise<void> {
	const root = await navigator.storage.getDirectory();
	const removals: Promise<void>[] = [];
	for await (const name of root.keys())
		removals.push(root.removeEntry(name, { recursive: true }));
	await Promise.all(removals);
}

async function clearCaches(): Promise<void> {
	const names = await caches.keys();
	await Promise.all(names.map((name) => caches.delete(name)));
}

function asPromise<Result>(request: IDBRequest<Result>): Promise<Result> {
	return new Promise((done, failed) => {
		request.onsuccess = () => done(request.result);
		request.onerror = () => failed(request.error);
	});
}
