import { isPlainPath } from "../../protocol/filePath.ts";

/** The key, unless a part of it leads elsewhere. Each store asks, whoever made the key. */
export function checkedKey(key: string): string {
	if (!isPlainPath(key)) throw new Error(`Refused key: ${JSON.stringify(key)}`);
	return key;
}
