import { randomUUID } from "node:crypto";
import { expect, test } from "vitest";
import { openDatabase } from "./database.ts";

test("two servers share a database, but no folder of people's files", async () => {
	const settings = {
		databaseUrl: "postgres://127.0.0.1:9/none",
		folder: `/tmp/${randomUUID()}`,
	};
	const bucket = {
		address: "",
		region: "",
		accessKeyId: "",
		secretAccessKey: "",
	};
	const first = await openDatabase(settings);
	await expect(openDatabase(settings)).rejects.toThrow("Another server uses");
	await (await openDatabase({ ...settings, bucket })).close();
	await first.close();
	await (await openDatabase(settings)).close();
});
