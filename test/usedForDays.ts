import type { Page } from "playwright";

/** Makes the app's user one who has had it for some days, with these settings, and starts it again. */
export async function usedForDays(
	page: Page,
	settings: Record<string, string | boolean> = {},
): Promise<void> {
	await page.evaluate(async (settings) => {
		const database = await new Promise<IDBDatabase>((found) => {
			const opening = indexedDB.open("preferences");
			opening.onsuccess = () => found(opening.result);
		});
		const writing = database.transaction("values", "readwrite");
		const stored = {
			...settings,
			runtime_appInstallTime: new Date(Date.now() - 5 * 24 * 3600_000),
		};
		for (const [name, value] of Object.entries(stored))
			writing.objectStore("values").put(value, name);
		await new Promise((done) => {
			writing.oncomplete = done;
		});
		database.close();
	}, settings);
	await page.reload();
}
