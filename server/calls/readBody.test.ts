import { once } from "node:events";
import { connect } from "node:net";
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
