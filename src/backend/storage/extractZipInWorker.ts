import { type Unzipped, unzip } from "fflate";
import { checkedFile } from "../../platform/files/filePath.ts";
import { writeLocalFile } from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { loadAssetBytes } from "./storageFiles.ts";

const mostFiles = 200;
const mostBytes = 500 << 20;

/** Unpacks an archive into a folder; false when it could not be done. */
export async function extractZipInWorker(
	path: string,
	folder = "downloads/",
): Promise<boolean> {
	try {
		const entries = await unpack(await loadAssetBytes(path), folder);
		for (const [name, bytes] of Object.entries(entries))
			await writeLocalFile(folder + name, bytes);
		return true;
	} catch (error) {
		logWarning(`Could not unpack ${path}`, error);
		return false;
	}
}

/** Nothing is unpacked when one name leads elsewhere or it would be too much. */
function unpack(archive: Uint8Array, folder: string): Promise<Unzipped> {
	let files = 0;
	let bytes = 0;
	return new Promise((resolve, reject) => {
		unzip(
			archive,
			{
				filter: ({ name, originalSize }) => {
					if (name.endsWith("/")) return false;
					checkedFile(folder + name);
					files++;
					bytes += originalSize;
					if (files > mostFiles || bytes > mostBytes)
						throw new Error("The archive holds too much");
					return true;
				},
			},
			(error, entries) => (error ? reject(error) : resolve(entries)),
		);
	});
}
