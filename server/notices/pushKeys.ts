import { generateVAPIDKeys } from "web-push";
import type { Database } from "../database/database.ts";

export interface PushKeys {
	publicKey: string;
	privateKey: string;
}

/** By which phones know this server: all servers of a database have the same, from the first start on. */
export async function pushKeys(database: Database): Promise<PushKeys> {
	const find = () =>
		database
			.selectFrom("pushKeys")
			.select(["publicKey", "privateKey"])
			.executeTakeFirst();
	const known = await find();
	if (known) return known;
	await database
		.insertInto("pushKeys")
		.values(generateVAPIDKeys())
		// Another server was faster.
		.onConflict((other) => other.doNothing())
		.execute();
	return (await find()) as PushKeys;
}
