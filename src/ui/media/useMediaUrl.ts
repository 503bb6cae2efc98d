import { useEffect, useState } from "react";
import { isAssetPath } from "../../backend/storage/assetIndex.ts";
import { openStorageFile } from "../../backend/storage/storageFiles.ts";
import { localFileInfo } from "../../platform/files/localFiles.ts";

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
		openStorageFile(path).then(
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
