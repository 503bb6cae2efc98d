import {
	type IDBPDatabase,
	type IDBPTransaction,
	type StoreNames,
	wrap,
} from "idb";
import { ValueNotifier } from "./notifier.ts";

/**
 * Whether a newer version of the app, in another tab, has taken over what is stored on
 * the device. This page can store nothing more: the user has to load it again.
 */
export const isStorageTakenOver = new ValueNotifier(false);

/**
 * All databases of a bucket stand in one line: whoever writes there waits until the disk has
 * taken what others wrote before, and that can be seconds. A bucket of its own has its own
 * line; browsers that know no buckets put the database beside the others.
 */
export async function databasesIn(bucket: string): Promise<IDBFactory> {
	const { storageBuckets } = navigator as unknown as {
		storageBuckets?: {
			open(
				name: string,
				options: { persisted: boolean },
			): Promise<{ indexedDB: IDBFactory }>;
		};
	};
	const opened = await storageBuckets?.open(bucket, { persisted: true });
	return opened?.indexedDB ?? indexedDB;
}

/** Changes a database: its tables, and by `change` what lies in them. */
export type DatabaseStep<Tables> = (
	database: IDBPDatabase<Tables>,
	change: IDBPTransaction<Tables, StoreNames<Tables>[], "versionchange">,
) => void;

/**
 * Opens a database of the app; `closed` hears when it has to be opened again. Each device takes
 * each of the `steps` once, in their order: add new ones at the end and leave the others as they
 * are, for people have what they have made.
 */
export async function openDatabase<Tables>(
	name: string,
	steps: readonly DatabaseStep<Tables>[],
	closed: () => void,
	databases = indexedDB,
): Promise<IDBPDatabase<Tables>> {
	try {
		const opening = databases.open(name, steps.length);
		const wrapped = () =>
			wrap(opening.result) as unknown as IDBPDatabase<Tables>;
		opening.onupgradeneeded = ({ oldVersion }) => {
			const change = wrap(opening.transaction as IDBTransaction);
			for (const step of steps.slice(oldVersion))
				step(wrapped(), change as unknown as Parameters<typeof step>[1]);
		};
		await wrap(opening);
		const database = opening.result;
		database.onclose = closed;
		database.onversionchange = ({ newVersion }) => {
			database.close();
			closed();
			// Without one, the user is clearing what is stored.
			if (newVersion) isStorageTakenOver.value = true;
		};
		return wrapped();
	} catch (error) {
		closed();
		if ((error as Error).name === "VersionError")
			isStorageTakenOver.value = true;
		throw error;
	}
}
