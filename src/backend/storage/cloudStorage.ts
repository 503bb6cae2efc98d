import { isSharedPath, isSyncedPath } from "./storageRules.ts";

/** The files of the signed-in user. */
export interface CloudStorage {
	/** Files can be reached only while somebody is. */
	readonly signedIn: boolean;
	open(path: string): Promise<File>;
	write(path: string, data: Blob): Promise<void>;
	/** Nothing when the cloud has no such file; fails when it can't be asked. */
	info(path: string): Promise<{ size: number; modified: number } | undefined>;
	delete(path: string): Promise<void>;
	/** The paths of all files below a folder. */
	list(folder: string): Promise<string[]>;
	copyFolder(from: string, to: string): Promise<void>;
	deleteFolder(folder: string): Promise<void>;
}

export class CloudOfflineError extends Error {
	override name = "CloudOfflineError";
	readonly code = "network-error";
	constructor(cause?: unknown) {
		super("There is no connection to the cloud", { cause });
	}
}

async function offline(): Promise<never> {
	throw new CloudOfflineError();
}

let connected: CloudStorage = {
	signedIn: false,
	open: offline,
	write: offline,
	info: offline,
	delete: offline,
	list: offline,
	copyFolder: offline,
	deleteFolder: offline,
};

export function cloudStorage(): CloudStorage {
	return connected;
}

export function connectCloudStorage(cloud: CloudStorage): void {
	connected = cloud;
}

/** Whether a change of the file must also reach the user's copy in the cloud. */
export function isCloudMirroredPath(path: string): boolean {
	return connected.signedIn && isSyncedPath(path) && !isSharedPath(path);
}
