import { rmSync } from "node:fs";
import { mkdtemp } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { openBackend } from "../backend.ts";
import { readSettings, type Settings } from "../settings.ts";
import { linkIn, newestMail } from "./newestMail.ts";
import { copyNewDatabase } from "./testDatabase.ts";

/** A server of its own for a test, with a folder that goes with it. */
export async function openTestBackend(
	address: string,
	settings: Partial<Settings> = {},
) {
	const folder = await mkdtemp(join(tmpdir(), "klipora-server-"));
	if (!settings.databaseUrl) await copyNewDatabase(join(folder, "database"));
	const backend = await openBackend({
		...readSettings({ DATA_FOLDER: folder, PUBLIC_URL: address }),
		// Where there are credits, tests buy some like anybody.
		triesTill: Boolean(settings.welcomeGift),
		...settings,
	});
	return {
		...backend,
		folder,
		/** The link of the newest mail. */
		async mailedLink(to?: string): Promise<URL> {
			return linkIn(await newestMail(folder, to));
		},
		/** The code of the newest mail. */
		async mailedCode(): Promise<string> {
			const [, first, second] =
				/^(\d{4}) (\d{4})$/m.exec(await newestMail(folder)) ?? [];
			return `${first}${second}`;
		},
		async close(): Promise<void> {
			await backend.close();
			rmSync(folder, { recursive: true });
		},
	};
}
