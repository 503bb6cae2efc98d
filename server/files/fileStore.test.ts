import { mkdir, mkdtemp, rm, utimes, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { FileStore } from "./fileStore.ts";

test("what lies too long goes, and nothing else", async () => {
	const folder = await mkdtemp(join(tmpdir(), "klipora-files-"));
	const files = new FileStore(folder, "secret");
	await mkdir(join(folder, "users/ann"), { recursive: true });
	for (const name of ["old", "new"])
		await writeFile(files.pathOf(`users/ann/${name}`), "film");
	const before = new Date(Date.now() - 60_000);
	await utimes(files.pathOf("users/ann/old"), before, before);
	await files.deleteOlder("users", 30_000);
	expect(await files.exists("users/ann/old")).toBe(false);
	expect(await files.exists("users/ann/new")).toBe(true);
	await rm(folder, { recursive: true });
});
