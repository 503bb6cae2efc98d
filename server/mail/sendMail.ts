import { randomUUID } from "node:crypto";
import { mkdir, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { createTransport } from "nodemailer";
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
		return async (mail) => void (await transport.sendMail({ from, ...mail }));
	}
	const outbox = join(folder, "mails");
	return async ({ to, subject, text }) => {
		await mkdir(outbox, { recursive: true });
		const file = join(outbox, `${Date.now()}-${randomUUID()}.txt`);
		await writeFile(file, `To: ${to}\nSubject: ${subject}\n\n${text}\n`);
		console.log(`Without SMTP_URL a mail lies in ${file}`);
	};
}
