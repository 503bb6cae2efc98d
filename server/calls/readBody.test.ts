import { spawn } from "node:child_process";
import { once } from "node:events";
import { connect } from "node:net";
import { fileURLToPath } from "node:url";
import { afterAll, beforeAll, expect, test } from "vitest";
import { createPhoneServer } from "../phoneServer.ts";
import { openTestServer, type TestServer } from "../testing/testServer.ts";

let server: TestServer;

beforeAll(async () => {
	server = await openTestServer();
});

afterAll(() => server.close());

test.each(["auth/sign-in/email", "auth/get-session", "call/job_cancel", "x"])(
	"nobody fills the memory with what they send to %s",
	async (path) => {
		let sent = 0;
		const endless = new ReadableStream({
			pull(controller) {
				sent += 2 ** 16;
				controller.enqueue(new Uint8Array(2 ** 16).fill(32));
				if (sent > 2 ** 26) controller.close();
			},
		});
		const request = { method: "POST", body: endless, duplex: "half" };
		const headers = { "content-type": "application/json" };
		const address = `${server.address}/api/${path}`;
		const answer = await fetch(address, { ...request, headers } as RequestInit);
		expect(answer.status).toBe(413);
		expect(sent).toBeLessThan(2 ** 24);
	},
);

test("a connection that says nothing any more is ended", async () => {
	const quiet = createPhoneServer((request) => request.resume(), 200);
	await once(quiet.listen(0, "127.0.0.1"), "listening");
	const { port } = quiet.address() as { port: number };
	const phone = connect(port, "127.0.0.1");
	phone.write("POST / HTTP/1.1\r\nhost: a\r\ncontent-length: 9\r\n\r\nhalf");
	await once(phone.resume(), "close");
	quiet.close();
});

test("a crowd of connections leaves the server files to open", async () => {
	const phoneServer = fileURLToPath(
		new URL("../phoneServer.ts", import.meta.url),
	);
	const program = `
		import { readFileSync } from "node:fs";
		import { createPhoneServer } from "${phoneServer}";
		const answer = (_, response) => response.end(readFileSync("${phoneServer}"));
		const server = createPhoneServer(answer).listen(0, "127.0.0.1", () =>
			console.log(server.address().port));`;
	const node = [process.execPath, "--input-type=module", "-e", program];
	const few = ["-c", 'ulimit -n 100 && exec "$0" "$@"', ...node];
	const small = spawn("sh", few, { stdio: ["ignore", "pipe", "ignore"] });
	const port = Number(await once(small.stdout, "data"));
	const join = () => connect(port, "127.0.0.1").on("error", () => {});
	const first = join();
	await once(first, "connect");
	const crowd = Array.from({ length: 200 }, join);
	await Promise.any(crowd.map((one) => once(one.resume(), "close")));
	first.write("GET / HTTP/1.1\r\nhost: a\r\n\r\n");
	const [answer] = await Promise.race([
		once(first, "data"),
		once(small, "exit"),
	]);
	expect(String(answer)).toContain("200 OK");
	for (const one of [first, ...crowd]) one.destroy();
	small.kill();
});
