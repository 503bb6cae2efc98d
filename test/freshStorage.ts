import { vi } from "vitest";

// Test files that follow each other in one browser share its storage: each begins with none.

const folder = await navigator.storage.getDirectory();
// Threads of the page before may still hold a file for a moment.
for await (const name of folder.keys())
	await vi.waitFor(() => folder.removeEntry(name, { recursive: true }), {
		timeout: 20_000,
	});

const deleted = (await indexedDB.databases()).map(
	({ name = "" }) =>
		new Promise((done) => {
			const request = indexedDB.deleteDatabase(name);
			request.onsuccess = done;
			request.onerror = done;
		}),
);
await Promise.all(deleted);

localStorage.clear();
