import { MissingFileError } from "../../platform/files/fileErrors.ts";
import { checkedFile } from "../../platform/files/filePath.ts";
import {
	localFileInfo,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { getRemoteConfigString } from "../remoteConfig/remoteConfig.ts";
import { buildAssetIndex, isManifestAsset } from "./assetIndex.ts";
import { fetchWhole } from "./fetchWhole.ts";
import { openShippedFile } from "./shippedFiles.ts";
import { cacheTtlForPath } from "./storageRules.ts";

/**
 * Files that are the same for everybody: looks, fonts, music, stickers, models.
 * They are looked for on the device, then among what the app ships, then on the
 * server, and stay on the device from their first use on.
 */
export interface Download {
	/** Hears how much is here, from 0 to 1; nothing while nobody knows how much it is. */
	onProgress?: (share: number) => void;
	/** Gives up; what has come so far is dropped. */
	signal?: AbortSignal;
}

interface Obtaining {
	file: Promise<File>;
	cancel: AbortController;
	waiting: Set<Download>;
}

const running = new Map<string, Obtaining>();

/** Whoever asks for a file that is on its way shares the work, which ends when nobody waits any more. */
export async function openSharedFile(
	path: string,
	download: Download = {},
): Promise<File> {
	const { signal } = download;
	signal?.throwIfAborted();
	const key = checkedFile(path);
	const work = running.get(key) ?? begin(key);
	const waiter = { ...download };
	work.waiting.add(waiter);
	return new Promise((resolve, reject) => {
		const leave = () => {
			work.waiting.delete(waiter);
			signal?.removeEventListener("abort", giveUp);
		};
		const giveUp = () => {
			leave();
			reject(signal?.reason);
			if (work.waiting.size > 0) return;
			running.delete(key);
			work.cancel.abort();
		};
		signal?.addEventListener("abort", giveUp);
		work.file.finally(leave).then(resolve, reject);
	});
}

function begin(path: string): Obtaining {
	const cancel = new AbortController();
	const waiting = new Set<Download>();
	const file = obtain(path, cancel.signal, (share) => {
		for (const { onProgress } of waiting) onProgress?.(Math.min(share, 1));
	});
	const work = { file, cancel, waiting };
	running.set(path, work);
	const forget = () => running.get(path) === work && running.delete(path);
	file.then(forget, forget);
	return work;
}

async function obtain(
	path: string,
	signal: AbortSignal,
	onProgress: (share: number) => void,
): Promise<File> {
	const local = localFileInfo(path);
	const age = Date.now() - (local?.modified ?? 0);
	if (age < cacheTtlForPath(path) * 1000) return openLocalFile(path);
	await buildAssetIndex();
	if (isManifestAsset(path)) return openShippedFile(path, signal, onProgress);
	try {
		await fetchToDevice(path, signal, onProgress);
	} catch (error) {
		if (signal.aborted || !local) throw error;
		logWarning(
			`CDN pull failed for ${path}, falling back to local/bundle`,
			error,
		);
	}
	return openLocalFile(path);
}

async function fetchToDevice(
	path: string,
	signal: AbortSignal,
	onProgress: (share: number) => void,
): Promise<void> {
	const isStored = await fetchWhole(
		addressOf(path),
		signal,
		async ({ body, size }) => {
			await writeLocalFile(path, body, (written) => {
				if (size) onProgress(written / size);
			});
			return true;
		},
	);
	if (!isStored) throw new MissingFileError(path);
}

/** The address of a file that the app does not ship. */
function addressOf(path: string): string {
	// What people give to others lies at our own server, and so do the operator's own tours.
	if (path.startsWith("tpl/")) return `/api/${encodeURI(path)}`;
	if (path.startsWith("remote_ui/")) return `/${encodeURI(path)}`;
	const server = getRemoteConfigString("appAssetsCDNUrl", "/");
	return `${server.replace(/\/$/, "")}/${encodeURI(path)}`;
}

/** Whether the server has the file; no also when it can't be asked. */
export async function isOnAssetServer(path: string): Promise<boolean> {
	try {
		const address = addressOf(checkedFile(path));
		return (await fetch(address, { method: "HEAD" })).ok;
	} catch {
		return false;
	}
}
