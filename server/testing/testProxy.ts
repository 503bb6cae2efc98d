/*
 * Starts nginx with the rules from the README, so that tests go through what operators are told to
 * use. Everything it writes lies in a temporary folder, which stop deletes once the process has
 * ended.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { existsSync, readFileSync } from "node:fs";
import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";

const program = "/usr/sbin/nginx";

/** Whether Debian's nginx is here. */
export const hasProxy = existsSync(program);

/** What we tell operators to write. */
function advised(): string {
	const readme = join(import.meta.dirname, "../../README.md");
	// Takes the first block marked nginx. If there were none, startProxy would fail at replace.
	const [, rules] =
		/^```nginx\n(.*?)^```/ms.exec(readFileSync(readme, "utf8")) ?? [];
	return rules as string;
}

/** A proxy before servers on these other ports, set up as the README says, until `stop`. */
export async function startProxy(port: number, ports: readonly number[]) {
	const folder = await mkdtemp(join(tmpdir(), "klipora-proxy-"));
	const places = ["client_body", "proxy", "fastcgi", "uwsgi", "scgi"];
	// With "daemon off" the child is nginx itself, so its exit code and kill concern the right
	// process. The README's single address becomes the group of all ports, and max_fails=0 keeps a
	// server in use after failures.
	await writeFile(
		join(folder, "nginx.conf"),
		`daemon off; pid ${folder}/pid; error_log ${folder}/errors;
		events {}
		http {
			access_log off;
			${places.map((name) => `${name}_temp_path ${folder}/${name};`).join(" ")}
			# Tests tell by this header which network somebody is in.
			set_real_ip_from 127.0.0.1; real_ip_header X-Forwarded-For;
			upstream servers { ${ports.map((port) => `server 127.0.0.1:${port} max_fails=0;`).join(" ")} }
			server {
				listen 127.0.0.1:${port};
				${advised().replace("127.0.0.1:8080", "servers")}
			}
		}`,
	);
	const proxy = spawn(program, ["-p", folder, "-c", "nginx.conf"], {
		stdio: ["ignore", "ignore", "inherit"],
	});
	// Any answer will do, even an error status, as fetch rejects only without one. A proxy that
	// ended, say over a bad rule, stops the waiting.
	while (!(await fetch(`http://localhost:${port}`).catch(() => undefined))) {
		if (proxy.exitCode !== null) throw new Error("The proxy has ended");
		await wait(50);
	}
	return {
		async stop(): Promise<void> {
			// Listens before the kill, so that the exit can't be missed.
			const hasEnded = once(proxy, "exit");
			proxy.kill();
			await hasEnded;
			await rm(folder, { recursive: true, force: true });
		},
	};
}
