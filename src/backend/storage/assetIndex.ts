import { logWarning } from "../../platform/log/appLog.ts";
import { relativeStoragePath } from "./storageRules.ts";

/** What the build tells of a shipped file. */
interface ShippedAsset {
	size: number;
	version: string;
}

const shipped = new Map<string, ShippedAsset>();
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
	const index: Record<string, [number, string]> = await response.json();
	for (const [path, [size, version]] of Object.entries(index))
		shipped.set(path, { size, version });
}

export function isAssetPath(path: string): boolean {
	return /^(assets|packages)\//.test(relativeStoragePath(path));
}

/** Nothing for a file that the app does not ship, and until the index is read. */
export function shippedAsset(path: string): ShippedAsset | undefined {
	return shipped.get(relativeStoragePath(path));
}

/** Whether the app ships the file, answered at once; no until the index is read. */
export function isManifestAsset(path: string): boolean {
	return shippedAsset(path) !== undefined;
}

/** All shipped files below a folder. */
export function shippedAssetsIn(folder: string): string[] {
	return [...shipped.keys()].filter((path) => path.startsWith(folder));
}
