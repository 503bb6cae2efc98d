import { type IDBPDatabase, wrap } from "idb";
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

/** Opens a database of the app; `closed` hears when it has to be opened again. */
export async function openDatabase<Tables>(
	name: string,
	version: number,
	create: (database: IDBPDatabase<Tables>) => void,
	closed: () => void,
	databases = indexedDB,
): Promise<IDBPDatabase<Tables>> {
	try {
		const opening = databases.open(name, version);
		const wrapped = () =>
			wrap(opening.result) as unknown as IDBPDatabase<Tables>;
		opening.onupgradeneeded = () => create(wrapped());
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
