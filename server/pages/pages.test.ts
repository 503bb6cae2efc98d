/*
 * Asks a running test server for its pages over HTTP and checks which text comes back. The first
 * half sees the built-in pages in several languages; then files are written into the server's
 * folder while it runs, and they must win at once. So the checks of built-in help have to stay
 * before the writing.
 */
import { mkdir, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test } from "vitest";
import { pageNames } from "../../protocol/pages.ts";
import { openTestServer, type TestServer } from "../testing/testServer.ts";

let server: TestServer;

beforeAll(async () => {
	const mailSender = "Ann's Studio <ann@example.com>";
	server = await openTestServer("all in itself", { mailSender });
});

afterAll(() => server.close());

const read = async (path: string) =>
	(await fetch(`${server.address}/api/pages/${path}`)).text();

test("the operator's pages stand in place of ours, in the reader's language where there is one", async () => {
	for (const name of pageNames) {
		const text = await read(`${name}?de`);
		expect(text).toMatch(/^# \S/);
		// A brace left over would mean that a placeholder such as `{mail}` had not been filled in.
		expect(text).not.toContain("{");
	}
	expect(await read("help")).toContain("ann@example.com");
	expect(await read("help?xx")).toBe(await read("help"));
	expect(await read("help?de")).toMatch(/^# Hilfe/);
	expect(await read("help?zh-Hans")).toMatch(/^# 帮助/);
	expect(await read("help?zh-Hant")).toMatch(/^# 說明/);
	const folder = join(server.folder, "pages");
	await mkdir(folder);
	await writeFile(join(folder, "help.md"), "# Ask Ann");
	await writeFile(join(folder, "help.de.md"), "# Frag Ann");
	// The folder has no `help.fr.md`, so its `help.md` answers.
	expect(await read("help?fr")).toBe("# Ask Ann");
	expect(await read("help?de")).toBe("# Frag Ann");
	expect(await read("help?../../secret")).toBe("# Ask Ann");
	expect(await read("../secret")).not.toMatch(/^[0-9a-f]{64}$/);
});
