import { randomUUID } from "node:crypto";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { openTestServer, type TestServer } from "../testing/testServer.ts";
import { upload } from "../testing/testVisitor.ts";

vi.mock(import("../../protocol/jobs/filmJobs.ts"), async (load) => {
	const { filmJobs } = await load();
	const route = "/video/interpolate";
	const size = { oneOf: ["240", "720"], withPlan: ["720"] };
	const kind = { ...filmJobs[route], options: { size } };
	return { filmJobs: { ...filmJobs, [route]: kind } };
});

let server: TestServer;

beforeAll(async () => {
	server = await openTestServer("all in itself", { welcomeGift: 50 });
});

afterAll(() => server.close());

test("what only plans open is made for nobody else, whatever their app says", async () => {
	const ann = await server.member("ann");
	const order = async (size: string) => {
		const route = "/video/interpolate";
		const path = `remote/${randomUUID()}`;
		await upload(server.address, ann, path, "film");
		const job = { job_id: randomUUID(), route, path_in_video: path, size };
		return (await ann("call/job_create", job)).status;
	};
	expect([await order("240"), await order("720")]).toEqual([200, 403]);
	await ann("call/store_buy", {
		request_id: randomUUID(),
		product: "tk_1m_ft",
		price: 9.99,
		trial_days: 7,
	});
	expect(await order("720")).toBe(200);
});
