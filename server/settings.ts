import { randomBytes } from "node:crypto";
import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { join, resolve } from "node:path";

/** What the server's surroundings decide. What is missing switches off just what needs it. */
export interface Settings {
	port: number;
	/** Where people reach the app. */
	address: string;
	/** What the server keeps itself: its database, files and mails. */
	folder: string;
	/** A PostgreSQL server; without one the database lies in the folder. */
	databaseUrl?: string;
	/** Whoever has it can act for anybody. */
	secret: string;
	/** Without a mail server mails lie in the folder. */
	mailServer?: string;
	mailSender: string;
	/** A key of the GIF service; without one the app shows its own stickers. */
	gifKey?: string;
	gifService: string;
}

export function readSettings(env = process.env): Settings {
	const port = Number(env.PORT || 8080);
	const folder = resolve(env.DATA_FOLDER || "data");
	mkdirSync(folder, { recursive: true });
	return {
		port,
		address: env.PUBLIC_URL || `http://localhost:${port}`,
		folder,
		databaseUrl: env.DATABASE_URL || undefined,
		secret: env.SECRET || keptSecret(join(folder, "secret")),
		mailServer: env.SMTP_URL || undefined,
		mailSender: env.MAIL_SENDER || "Klipora <hello@localhost>",
		gifKey: env.GIPHY_API_KEY || undefined,
		gifService: env.GIPHY_URL || "https://api.giphy.com",
	};
}

function keptSecret(file: string): string {
	try {
		// Whoever comes first makes it.
		writeFileSync(file, randomBytes(32).toString("hex"), {
			flag: "wx",
			mode: 0o600,
		});
	} catch (error) {
		if ((error as NodeJS.ErrnoException).code !== "EEXIST") throw error;
	}
	return readFileSync(file, "utf8");
}
