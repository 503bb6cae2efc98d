import { readdir, readFile } from "node:fs/promises";
import { join } from "node:path";

/** What a server without a mail server has sent last, to this address or to anybody; it lies in its folder. */
export async function newestMail(folder: string, to = ""): Promise<string> {
	const outbox = join(folder, "mails");
	const names = (await readdir(outbox)).sort().reverse();
	for (const name of names) {
		const mail = await readFile(join(outbox, name), "utf8");
		if (mail.startsWith(`To: ${to}`)) return mail;
	}
	throw new Error(`There is no mail to ${to || "anybody"}`);
}

export const linkIn = (mail: string): URL =>
	new URL(/http\S+/.exec(mail)?.[0] ?? "");
