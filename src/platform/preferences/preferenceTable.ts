import type { IDBPDatabase } from "idb";
import { logAnalyticsEvent } from "../analytics/logAnalyticsEvent.ts";
import { openDatabase } from "../database.ts";
import { logWarning } from "../log/appLog.ts";

export type Preference =
	string | boolean | number | Date | string[] | { [key: string]: unknown };

const table = "values";

/**
 * All settings of all stores: read at once from memory, written to the
 * browser's database, and kept alike in all open tabs.
 */
class PreferenceTable {
	#values = new Map<string, Preference>();
	#opening: Promise<IDBPDatabase> | undefined;
	#otherTabs: BroadcastChannel | undefined;
	#listeners = new Set<(name: string) => void>();

	/** Calls `changed` with the name of each value that changes, here or in another tab. */
	listen(changed: (name: string) => void): void {
		this.#listeners.add(changed);
	}

	/** Reads everything once. Until then, every value seems absent. */
	async load(): Promise<void> {
		try {
			await this.#open();
		} catch (error) {
			logWarning("Failed to get the settings from storage", error);
			logAnalyticsEvent("db_read_fail", {
				reason: error instanceof Error ? error.name : String(error),
			});
		}
	}

	get(name: string): Preference | undefined {
		return this.#values.get(name);
	}

	/** Stores a value, or removes it. What can't be stored holds until the page goes. */
	set(name: string, value: Preference | undefined): Promise<void> {
		return this.update(name, () => value).catch(() => this.#keep(name, value));
	}

	/**
	 * Puts `change(stored value)` in its place, or removes it when that is
	 * nothing. No other tab can write in between. Resolves when it is stored; who only
	 * notes something needn't hear that there was no room for it.
	 */
	update(
		name: string,
		change: (stored: Preference | undefined) => Preference | undefined,
	): Promise<void> {
		const stored = this.#update(name, change);
		stored.catch((error) => logWarning(`${name} is not stored`, error));
		return stored;
	}

	async #update(
		name: string,
		change: (stored: Preference | undefined) => Preference | undefined,
	): Promise<void> {
		const database = await this.#open();
		const transaction = database.transaction(table, "readwrite");
		const { store } = transaction;
		const value = change(await store.get(name));
		await Promise.all([
			value === undefined ? store.delete(name) : store.put(value, name),
			transaction.done,
		]);
		this.#keep(name, value);
		this.#otherTabs?.postMessage(name);
	}

	#open(): Promise<IDBPDatabase> {
		this.#opening ??= this.#connect().catch((error) => {
			// The next access tries again.
			this.#opening = undefined;
			throw error;
		});
		return this.#opening;
	}

	async #connect(): Promise<IDBPDatabase> {
		const database = await openDatabase(
			"preferences",
			[(created) => void created.createObjectStore(table)],
			() => {
				this.#opening = undefined;
			},
		);
		this.#otherTabs?.close();
		this.#otherTabs = new BroadcastChannel("preferences");
		// What is stored now counts, not what was sent: messages may cross.
		this.#otherTabs.onmessage = async ({ data: name }: MessageEvent<string>) =>
			this.#keep(name, await database.get(table, name));
		const { store } = database.transaction(table);
		const [names, values] = await Promise.all([
			store.getAllKeys(),
			store.getAll(),
		]);
		for (const [at, name] of names.entries())
			this.#keep(name as string, values[at]);
		return database;
	}

	#keep(name: string, value: Preference | undefined): void {
		if (value === undefined) this.#values.delete(name);
		else this.#values.set(name, value);
		for (const changed of this.#listeners) changed(name);
	}
}

export const preferenceTable = new PreferenceTable();

/** Makes all settings readable. The start waits for this before the first screen. */
export function loadPreferences(): Promise<void> {
	return preferenceTable.load();
}
