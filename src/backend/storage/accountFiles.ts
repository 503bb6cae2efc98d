import { contentTypeOf } from "../../../protocol/contentTypes.ts";
import { MissingFileError } from "../../platform/files/fileErrors.ts";
import { callCloudFunction } from "../callCloudFunction.ts";
import type { CloudStorage } from "./cloudStorage.ts";
import { fetchWhole } from "./fetchWhole.ts";
import { uploadFile } from "./uploadFile.ts";

const never = new AbortController().signal;
const unseen = () => {};

/** The files of this device's account, as our server keeps them. */
export const accountFiles: CloudStorage = {
	async open(path) {
		const { url } = await callCloudFunction("s3_download_url", { path });
		const content = await fetchWhole(url, never, ({ body }) =>
			new Response(body).blob(),
		);
		if (!content) throw new MissingFileError(path);
		const name = path.slice(path.lastIndexOf("/") + 1);
		return new File([content], name, { type: contentTypeOf(path) });
	},

	write: (path, data, version) =>
		uploadFile(path, data, never, unseen, version),

	async info(path) {
		const { file } = await callCloudFunction("s3_metadata", { path });
		if (!file) return undefined;
		const { size, version, modified_at } = file;
		return { size, version, modified: modified_at };
	},
};
