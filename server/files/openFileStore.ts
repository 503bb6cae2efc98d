import { join } from "node:path";
import type { Settings } from "../settings.ts";
import type { FileStore } from "./fileStore.ts";
import { FolderStore } from "./folderStore.ts";
import { S3Store } from "./s3Store.ts";

export function openFileStore({
	bucket,
	folder,
	secret,
}: Settings): FileStore & Partial<Pick<FolderStore, "answer">> {
	return bucket
		? new S3Store(bucket)
		: new FolderStore(join(folder, "files"), secret);
}
