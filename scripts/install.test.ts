import { spawn } from "node:child_process";
import { once } from "node:events";
import { join } from "node:path";
import { expect, test } from "vitest";

const server = `
	process.on("SIGTERM", () => { console.log("ended"); process.exit(); });
	console.log("ready");
	setInterval(() => {}, 1000);
`;

test("who is told to stop tells the command that it runs", async () => {
	const install = join(import.meta.dirname, "install.mjs");
	const starter = `
		import { run } from ${JSON.stringify(install)};
		await run("node", ["-e", ${JSON.stringify(server)}]);
		console.log("after it");
	`;
	const program = spawn(
		process.execPath,
		["--input-type=module", "-e", starter],
		{ stdio: ["ignore", "pipe", "inherit"] },
	);
	let said = "";
	program.stdout.on("data", (text) => {
		said += text;
	});
	await once(program.stdout, "data");
	program.kill("SIGTERM");
	expect(await once(program, "close")).toEqual([0, null]);
	expect(said).toBe("ready\nended\nafter it\n");
});
