import { useEffect, useState } from "react";
import { isAssetPath } from "../../backend/storage/assetIndex.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { inOwnFrame } from "../../ui/inOwnFrame.ts";

/**
 * An address under which the browser shows a picture or film of a template: undefined while
 * it is on its way, null when there is none. What people only look at is not kept here.
 */
export function useTemplateFile(
	path: string | null,
): string | null | undefined {
	const [found, setFound] = useState<{ path: string; url: string | null }>();
	const isShipped = path !== null && isAssetPath(path);
	useEffect(() => {
		if (path === null || isShipped) return;
		const left = new AbortController();
		let url: string | undefined;
		const load = async () => {
			const response = await fetch(`/api/${path}`, { signal: left.signal });
			if (!response.ok) throw new Error(`${path}: ${response.status}`);
			const file = await response.blob();
			if (left.signal.aborted) return;
			callOff = inOwnFrame(() => {
				url = URL.createObjectURL(file);
				setFound({ path, url });
			});
		};
		const loadAgain = async (error: unknown) => {
			if (left.signal.aborted) return;
			logWarning(
				`Failed to load image: ${path}. Trying again in 2 seconds...`,
				error,
			);
			await new Promise((done) => setTimeout(done, 2000));
			if (!left.signal.aborted) await load();
		};
		let callOff = inOwnFrame(() => {
			load()
				.catch(loadAgain)
				.catch((error) => {
					if (left.signal.aborted) return;
					logWarning(`Failed to load image: ${path}`, error);
					setFound({ path, url: null });
				});
		});
		return () => {
			callOff();
			left.abort();
			if (url) URL.revokeObjectURL(url);
		};
	}, [path, isShipped]);
	if (path === null) return null;
	if (isShipped) return `/${path}`;
	return found?.path === path ? found.url : undefined;
}
