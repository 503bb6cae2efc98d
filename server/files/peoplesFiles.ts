import { CallError } from "../calls/callError.ts";
import type { Room } from "../rooms.ts";
import type { FileStore } from "./fileStore.ts";
import type { FolderStore } from "./folderStore.ts";

/** The files that an account has sent for a job. */
export const uploadOf = (owner: string, path: string) =>
	`uploads/${owner}/${path}`;

/** What people send to the server, each in a folder of their own. */
export class PeoplesFiles implements Room {
	constructor(
		private readonly store: FileStore & Partial<Pick<FolderStore, "answer">>,
	) {}

	readonly answers = {
		s3_upload_url: async ({ path, size }, { id }) => ({
			urls: await this.store.missingParts(uploadOf(id, path), size),
		}),
		s3_upload_finish: async ({ path, size }, { id }) => {
			if (!(await this.store.joinParts(uploadOf(id, path), size)))
				throw new CallError(409, "incomplete", "Parts of it are missing");
			return {};
		},
	} satisfies Room["answers"];

	get addresses(): Room["addresses"] {
		const { store } = this;
		if (!store.answer) return {};
		return { "/api/files/": store.answer.bind(store) };
	}

	async deleted(account: string): Promise<void> {
		await this.store.deleteBelow(`uploads/${account}`);
	}
}
