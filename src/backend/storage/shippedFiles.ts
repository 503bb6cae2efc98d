import { contentTypeOf } from "../../../protocol/contentTypes.ts";
import { MissingFileError } from "../../platform/files/fileErrors.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { shippedAsset } from "./assetIndex.ts";
import { type Arriving, fetchWhole } from "./fetchWhole.ts";

/**
 * A file that the app ships, loaded when it is first needed. It is kept by
 * version, in the same place and under the same key as the service worker keeps
 * the app, so that an update replaces what has changed and nothing else.
 */
export async function openShippedFile(
	path: string,
	signal: AbortSignal,
	onProgress: (share: number) => void,
): Promise<File> {
	const asset = shippedAsset(path);
	if (!asset) throw new MissingFileError(path);
	const key = `/${encodeURI(path)}?${asset.version}`;
	const kept = await caches.open("app-files").catch(() => undefined);
	const found = await kept?.match(key).catch(() => undefined);
	const content =
		(await found?.blob()) ??
		(await fetchWhole(key, signal, ({ body }) =>
			collect(body, (arrived) => onProgress(arrived / asset.size)),
		));
	if (!content) throw new MissingFileError(path);
	const type = contentTypeOf(path) ?? "application/octet-stream";
	if (!found)
		await kept
			?.put(key, new Response(content, { headers: { "content-type": type } }))
			.catch((error) => logWarning(`Could not keep ${path}`, error));
	const name = path.slice(path.lastIndexOf("/") + 1);
	return new File([content], name, { type });
}

async function collect(
	body: Arriving["body"],
	onProgress: (arrivedBytes: number) => void,
): Promise<Blob> {
	const parts: Uint8Array<ArrayBuffer>[] = [];
	let arrived = 0;
	const reader = body.getReader();
	for (;;) {
		const { done, value } = await reader.read();
		if (done) return new Blob(parts);
		parts.push(value);
		arrived += value.length;
		onProgress(arrived);
	}
}
