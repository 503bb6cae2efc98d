import { logWarning } from "../log/appLog.ts";
import { Notifier } from "../notifier.ts";
import { type Preference, preferenceTable } from "./preferenceTable.ts";

type PreferenceMap = { [key: string]: unknown };

/**
 * A named group of settings. Reading answers at once; writing resolves when
 * the value is stored. Where it can't be, single values hold until the page goes,
 * while counters and entries of maps fail. It notifies after each change, also of
 * one that another tab made.
 */
export class PreferenceStore extends Notifier {
	constructor(readonly name: string) {
		super();
		preferenceTable.listen((changed) => {
			if (changed.startsWith(`${name}_`)) this.notify();
		});
	}

	getStringPreference(key: string): string | undefined {
		return this.#get(key, "text", (value) => typeof value === "string");
	}

	getBoolPreference(key: string, whenAbsent = false): boolean {
		const value = this.#get<boolean>(
			key,
			"truth value",
			(value) => typeof value === "boolean",
		);
		return value ?? whenAbsent;
	}

	/** A counter that was never written reads as 0. */
	getIntPreference(key: string): number {
		return Math.trunc(this.getDoublePreference(key) ?? 0);
	}

	getDoublePreference(key: string): number | undefined {
		return this.#get(key, "number", (value) => typeof value === "number");
	}

	getDateTimePreference(key: string): Date | undefined {
		return this.#get(key, "date", (value) => value instanceof Date);
	}

	getMapPreference(key: string): PreferenceMap | undefined {
		return this.#get(key, "map", isMap);
	}

	getStringListPreference(key: string): string[] | undefined {
		return this.#get(key, "list", Array.isArray);
	}

	setStringPreference(key: string, value: string): Promise<void> {
		return this.#set(key, value);
	}

	setBoolPreference(key: string, value: boolean): Promise<void> {
		return this.#set(key, value);
	}

	setIntPreference(key: string, value: number): Promise<void> {
		return this.#set(key, Math.trunc(value));
	}

	setDoublePreference(key: string, value: number): Promise<void> {
		return this.#set(key, value);
	}

	setDateTimePreference(key: string, value: Date): Promise<void> {
		return this.#set(key, value);
	}

	setStringListPreference(key: string, value: string[]): Promise<void> {
		return this.#set(key, value);
	}

	setMapPreference(key: string, value: PreferenceMap): Promise<void> {
		return this.#set(key, value);
	}

	removePreference(key: string): Promise<void> {
		return preferenceTable.set(this.#nameOf(key), undefined);
	}

	/** Stores a text, or removes the key when the text says nothing. */
	setOrRemovePreference(key: string, value: string | undefined): Promise<void> {
		return value && value !== "null"
			? this.setStringPreference(key, value)
			: this.removePreference(key);
	}

	/** Adds one, without losing what another tab adds meanwhile. */
	async incrementCounter(key: string): Promise<number> {
		let count = 0;
		await preferenceTable.update(this.#nameOf(key), (stored) => {
			count = (typeof stored === "number" ? stored : 0) + 1;
			return count;
		});
		return count;
	}

	/** Changes a map as it is stored now, without losing what another tab puts into it. */
	updateMapPreference(
		key: string,
		change: (stored: PreferenceMap) => PreferenceMap,
	): Promise<void> {
		return preferenceTable.update(this.#nameOf(key), (stored) =>
			change(isMap(stored) ? stored : {}),
		);
	}

	/** Puts an entry into a map, or takes it out when the value is `undefined`. */
	setMapEntry(key: string, name: string, value: unknown): Promise<void> {
		return this.updateMapPreference(key, ({ [name]: _, ...others }) =>
			value === undefined ? others : { ...others, [name]: value },
		);
	}

	/** Gives `use` a map as it is stored now, and again whenever it is another one. */
	followMap(key: string, use: (stored: PreferenceMap) => void): void {
		let known: PreferenceMap | undefined;
		const read = () => {
			const stored = this.getMapPreference(key);
			if (stored === known) return;
			known = stored;
			use(stored ?? {});
		};
		this.listen(read);
		read();
	}

	#nameOf(key: string): string {
		return `${this.name}_${key}`;
	}

	#set(key: string, value: Preference): Promise<void> {
		return preferenceTable.set(this.#nameOf(key), value);
	}

	#get<T extends Preference>(
		key: string,
		type: string,
		fits: (value: Preference) => boolean,
	): T | undefined {
		const value = preferenceTable.get(this.#nameOf(key));
		if (value === undefined || fits(value)) return value as T | undefined;
		logWarning(`The setting ${this.#nameOf(key)} is no ${type}`);
		return undefined;
	}
}

function isMap(value: Preference | undefined): value is PreferenceMap {
	return (
		typeof value === "object" &&
		!Array.isArray(value) &&
		!(value instanceof Date)
	);
}
