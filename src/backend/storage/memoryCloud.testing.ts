import { currentAccount } from "../account/account.ts";
import { type CloudStorage, connectCloudStorage } from "./cloudStorage.ts";

/** Somebody with an account, or a guest. */
export function signIn(id: string, isAnonymous = false): void {
	currentAccount.value = {
		id,
		name: id,
		email: `${id}@example.com`,
		isAnonymous,
		emailVerified: !isAnonymous,
		createdAt: new Date(),
		signedInAt: new Date(),
	};
}

/** Connects a cloud in memory, with the files of one account. */
export function connectMemoryCloud(): Map<string, File> {
	const files = new Map<string, File>();
	const versions = new Map<File, string>();
	const cloud: CloudStorage = {
		open: async (path) => files.get(path) ?? Promise.reject(new Error("none")),
		write: async (path, data, version) => {
			const file = new File([await data.arrayBuffer()], path);
			versions.set(file, version);
			files.set(path, file);
		},
		info: async (path) => {
			const file = files.get(path);
			if (!file) return undefined;
			const version = versions.get(file) ?? `of ${file.lastModified}`;
			return { size: file.size, version, modified: file.lastModified };
		},
	};
	connectCloudStorage(cloud);
	return files;
}
