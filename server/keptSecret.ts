import { randomBytes, randomUUID } from "node:crypto";
import {
	closeSync,
	existsSync,
	fsyncSync,
	linkSync,
	openSync,
	readFileSync,
	rmSync,
	writeFileSync,
} from "node:fs";
import { dirname } from "node:path";

/** What a power cut leaves of a file is empty, or nothing but zeros: anybody would know such a secret. */
const whole = /^[!-~]{32,}\s*$/;

/** The secret in a file, which is made when there is none; nothing when the file is damaged. */
export function keptSecret(file: string): string | undefined {
	if (!existsSync(file)) {
		const made = `${file}-${randomUUID()}`;
		try {
			writeFileSync(made, randomBytes(32).toString("hex"), {
				mode: 0o600,
				flush: true,
			});
			// Of several servers that share the folder, the first one makes it for all.
			linkSync(made, file);
		} catch (error) {
			if ((error as NodeJS.ErrnoException).code !== "EEXIST") throw error;
		} finally {
			rmSync(made, { force: true });
		}
		// People stay signed in by it: its name has to last, too.
		const folder = openSync(dirname(file), "r");
		fsyncSync(folder);
		closeSync(folder);
	}
	const secret = readFileSync(file, "utf8");
	return whole.test(secret) ? secret : undefined;
}
