import { type IDBPDatabase, type OpenDBCallbacks, openDB } from "idb";
import { ValueNotifier } from "./notifier.ts";

/**
 * Whether a newer version of the app, in another tab, has taken over what is stored on
 * the device. This page can store nothing more: the user has to load it again.
 */
export const isStorageTakenOver = new ValueNotifier(false);

/** Opens a database of the app; `closed` hears when it has to be opened again. */
export async function openDatabase<Tables>(
	name: string,
	version: number,
	upgrade: NonNullable<OpenDBCallbacks<Tables>["upgrade"]>,
	closed: () => void,
): Promise<IDBPDatabase<Tables>> {
	try {
		return await openDB<Tables>(name, version, {
			upgrade,
			blocking(_from, newVersion, event) {
				(event.target as IDBDatabase).close();
				closed();
				// Without one, the user is clearing what is stored.
				if (newVersion) isStorageTakenOver.value = true;
			},
			terminated: closed,
		});
	} catch (error) {
		closed();
		if ((error as Error).name === "VersionError")
			isStorageTakenOver.value = true;
		throw error;
	}
}
