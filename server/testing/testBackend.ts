import { mkdtemp, readdir, readFile, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { openBackend } from "../backend.ts";
import { readSettings, type Settings } from "../settings.ts";
import { copyEmptyDatabase } from "./testDatabase.ts";

/** A server of its own for a test, with a folder that goes with it. */
export async function openTestBackend(
	address: string,
	settings: Partial<Settings> = {},
) {
	const folder = await mkdtemp(join(tmpdir(), "klipora-server-"));
	if (!settings.databaseUrl) await copyEmptyDatabase(join(folder, "database"));
	const backend = await openBackend({
		...readSettings({ DATA_FOLDER: folder, PUBLIC_URL: address }),
		...settings,
	});
	async function newestMail(): Promise<string> {
		const mails = join(folder, "mails");
		const newest = (await readdir(mails)).sort().at(-1) as string;
		return readFile(join(mails, newest), "utf8");
	}
	return {
		...backend,
		folder,
		/** The link of the newest mail. */
		async mailedLink(): Promise<URL> {
			return new URL(/http\S+/.exec(await newestMail())?.[0] ?? "");
		},
		/** The code of the newest mail. */
		async mailedCode(): Promise<string> {
			const [, first, second] =
				/^(\d{4}) (\d{4})$/m.exec(await newestMail()) ?? [];
			return `${first}${second}`;
		},
		async close(): Promise<void> {
			await backend.close();
			await rm(folder, { recursive: true });
		},
	};
}
