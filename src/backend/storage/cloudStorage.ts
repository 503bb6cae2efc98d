/** What the cloud knows of a file. */
export interface CloudFile {
	size: number;
	/** Another one for each content. */
	version: string;
	modified: number;
}

/** The files that the server keeps for whoever uses the app. */
export interface CloudStorage {
	open(path: string): Promise<File>;
	write(path: string, data: Blob, version: string): Promise<void>;
	/** Nothing when the cloud has no such file; fails when it can't be asked. */
	info(path: string): Promise<CloudFile | undefined>;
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
	open: offline,
	write: offline,
	info: offline,
};

export function cloudStorage(): CloudStorage {
	return connected;
}

export function connectCloudStorage(cloud: CloudStorage): void {
	connected = cloud;
}
