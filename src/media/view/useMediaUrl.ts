import { useEffect, useState } from "react";
import { isAssetPath } from "../../backend/storage/assetIndex.ts";
import { openStorageFile } from "../../backend/storage/storageFiles.ts";
import { localFileInfo } from "../../platform/files/localFiles.ts";
import { logError, logWarning } from "../../platform/log/appLog.ts";
import { mediaKindOfPath } from "./mediaKind.ts";

/**
 * An address under which the browser shows a stored or shipped file: undefined
 * while it is being fetched, `null` when there is none.
 */
export function useMediaUrl(path: string): string | null | undefined {
	const [found, setFound] = useState<{ path: string; url: string | null }>();
	const isShipped = isAssetPath(path);
	// A file that was written again is fetched again.
	const modified = isShipped ? 0 : localFileInfo(path)?.modified;
	// biome-ignore lint/correctness/useExhaustiveDependencies: see above
	useEffect(() => {
		if (isShipped) return;
		let address: string | undefined;
		let isWanted = true;
		openPatiently(path, () => isWanted).then(
			(file) => {
				if (!isWanted) return;
				address = URL.createObjectURL(file);
				setFound({ path, url: address });
			},
			() => isWanted && setFound({ path, url: null }),
		);
		return () => {
			isWanted = false;
			// It is shown until the newer one is there.
			if (address) setTimeout(URL.revokeObjectURL, 2000, address);
		};
	}, [path, isShipped, modified]);
	if (isShipped) return `/${path}`;
	return found?.path === path ? found.url : undefined;
}

const retryMs = 2000;

/** Pictures get a second chance: what failed may just be on its way. */
async function openPatiently(
	path: string,
	isWanted: () => boolean,
): Promise<File> {
	const kind = mediaKindOfPath(path);
	if (kind === "gif")
		return openStorageFile(path).catch((error) => {
			logError(`Failed to load GIF: ${path}`, error);
			throw error;
		});
	if (kind !== "image") return openStorageFile(path);
	try {
		return await openStorageFile(path);
	} catch (error) {
		logWarning(
			`Failed to load image: ${path}. Trying again in 2 seconds...`,
			error,
		);
	}
	await new Promise((rested) => setTimeout(rested, retryMs));
	if (!isWanted()) throw new Error(`${path} is no longer wanted`);
	return openStorageFile(path).catch((error) => {
		logWarning(`Failed to load image: ${path}`, error);
		throw error;
	});
}
