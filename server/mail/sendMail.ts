/*
 * Chooses once, from the settings, how mails leave, and hands back a function that hides the
 * choice. Its promise ends when the mail server has taken the mail, or when the file is written.
 */
import { randomUUID } from "node:crypto";
import { writeFile } from "node:fs/promises";
import { join } from "node:path";
import { createTransport } from "nodemailer";
import { makePrivate } from "../makePrivate.ts";
import { sentenceOf } from "../outages.ts";
import type { Settings } from "../settings.ts";

export interface Mail {
	to: string;
	subject: string;
	text: string;
}

export type SendMail = (mail: Mail) => Promise<void>;

/** Through a mail server; without one, into a folder, and the console says which. */
export function mailSender({
	mailServer,
	mailSender: from,
	folder,
}: Settings): SendMail {
	if (mailServer) {
		const transport = createTransport(mailServer);
		// Nobody waits for this check: a failure is only printed, and each later mail still tries
		// for itself.
		transport
			.verify()
			.catch((error) =>
				console.error(
					`What SMTP_URL names takes no mails now: ${sentenceOf(error)}`,
				),
			);
		return async (mail) => void (await transport.sendMail({ from, ...mail }));
	}
	const outbox = join(folder, "mails");
	return async ({ to, subject, text }) => {
		// Whoever reads one can sign in.
		await makePrivate(outbox);
		// The random part keeps two mails of the same millisecond apart.
		const file = join(outbox, `${Date.now()}-${randomUUID()}.txt`);
		await writeFile(file, `To: ${to}\nSubject: ${subject}\n\n${text}\n`);
		console.log(`Without SMTP_URL a mail lies in ${file}`);
	};
}
