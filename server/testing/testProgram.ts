import { type ChildProcess, execFileSync, spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtemp, rm } from "node:fs/promises";
import { type AddressInfo, createServer } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { copyEmptyDatabase } from "./testDatabase.ts";

const root = join(import.meta.dirname, "../..");

/** The built server as a program of its own, which can be killed and started again. */
export async function buildTestProgram() {
	const folder = await mkdtemp(join(tmpdir(), "klipora-server-"));
	await copyEmptyDatabase(join(folder, "database"));
	// Within the project, where it finds its packages.
	const program = join(root, ".cache", `server-${process.pid}`);
	const build = ["vite", "build", "--config", "vite.server.config.ts"];
	const silent = ["--logLevel", "error", "--outDir", program];
	execFileSync("npx", [...build, ...silent], { cwd: root, stdio: "inherit" });
	const free = createServer().listen(0, "127.0.0.1");
	await once(free, "listening");
	const { port } = free.address() as AddressInfo;
	free.close();
	let server: ChildProcess;
	return {
		folder,
		address: `http://localhost:${port}`,
		start(): void {
			server = spawn(process.execPath, [join(program, "main.js")], {
				env: { ...process.env, PORT: String(port), DATA_FOLDER: folder },
				stdio: ["ignore", "ignore", "inherit"],
			});
		},
		async kill(): Promise<void> {
			server.kill("SIGKILL");
			await once(server, "exit");
		},
		async remove(): Promise<void> {
			await rm(program, { recursive: true, force: true });
			await rm(folder, { recursive: true, force: true, maxRetries: 5 });
		},
	};
}
