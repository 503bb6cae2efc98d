import { logWarning } from "../../platform/log/appLog.ts";
import { relativeStoragePath } from "./storageRules.ts";

const shipped = new Set<string>();
let reading: Promise<void> | undefined;

/**
 * Reads once which files the app ships. The build lists them, because a server's
 * answer says little: it may send the start page for a file that is missing.
 */
export function buildAssetIndex(): Promise<void> {
	reading ??= readAssetIndex().catch((error) => {
		reading = undefined;
		logWarning("The list of shipped files could not be read", error);
	});
	return reading;
}

async function readAssetIndex(): Promise<void> {
	const response = await fetch("/asset-index.json");
	if (!response.ok) throw new Error(`The server answered ${response.status}`);
	for (const path of (await response.json()) as string[]) shipped.add(path);
}

export function isAssetPath(path: string): boolean {
	return /^(assets|packages)\//.test(relativeStoragePath(path));
}

/** Whether the app ships the file, answered at once; no until the index is read. */
export function isManifestAsset(path: string): boolean {
	return shipped.has(relativeStoragePath(path));
}

/** All shipped files below a folder. */
export function shippedAssetsIn(folder: string): string[] {
	return [...shipped].filter((path) => path.startsWith(folder));
}

export async function openShippedAsset(path: string): Promise<File> {
	const relative = relativeStoragePath(path);
	const response = await fetch(`/${encodeURI(relative)}`);
	if (!response.ok)
		throw new Error(`${path} could not be loaded (${response.status})`);
	const content = await response.blob();
	const name = relative.slice(relative.lastIndexOf("/") + 1);
	return new File([content], name, { type: content.type });
}
