import { createHash } from "node:crypto";
import { mkdir, mkdtemp, rm, writeFile } from "node:fs/promises";
import { createServer, request, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { gzipSync } from "node:zlib";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { serveRemoteUi } from "./remoteUi.ts";
import { serveApp } from "./serveApp.ts";

const startPage = "start page <script>theme()</script>";
const screen = "widget root = Text(text: data.t.title);";
let folder: string;
let server: Server;
/** Where people's files lie, if not here. */
let fileServer: string | undefined;

beforeAll(async () => {
	folder = await mkdtemp(join(tmpdir(), "klipora-serve-"));
	await mkdir(join(folder, "app/built"), { recursive: true });
	await writeFile(join(folder, "secret.txt"), "secret");
	await writeFile(join(folder, "app/index.html"), startPage);
	await writeFile(join(folder, "app/built/a.js"), "script");
	await writeFile(
		join(folder, "app/service-worker.js"),
		'self.appFiles = { versions: { "/": "1" } };',
	);
	await writeFile(join(folder, "app/built/a.js.gz"), gzipSync("script"));
	await writeFile(join(folder, "app/demo 1.mp4"), "0123456789");
	await mkdir(join(folder, "remote_ui/tour"), { recursive: true });
	const tour = {
		"a.rfwtxt": screen,
		"wrong.rfwtxt": screen.slice(0, -2),
		"a.copy.json": '{\n"title": "Hello"\n}',
		"wrong.copy.json": '{\n"title": "Hello\n}',
	};
	for (const [name, text] of Object.entries(tour))
		await writeFile(join(folder, "remote_ui/tour", name), text);
	server = createServer((incoming, response) => {
		if (!serveRemoteUi(folder, incoming, response))
			serveApp(join(folder, "app"), incoming, response, fileServer);
	}).listen(0, "127.0.0.1");
	await new Promise((listening) => server.once("listening", listening));
});

afterAll(async () => {
	server.close();
	await rm(folder, { recursive: true });
});

/** Asks for exactly this path; fetch would tidy it first. */
function ask(path: string, headers = {}, method = "GET") {
	const { port } = server.address() as AddressInfo;
	return new Promise<{
		status?: number;
		headers: Record<string, unknown>;
		body: string;
	}>((resolve, reject) => {
		request({ port, path, headers, method }, async (response) => {
			let body = "";
			for await (const part of response) body += part.toString("latin1");
			resolve({ status: response.statusCode, headers: response.headers, body });
		})
			.on("error", reject)
			.end();
	});
}

test("files come whole, in parts, compressed or not at all", async () => {
	expect(await ask("/?code=1")).toMatchObject({
		status: 200,
		body: startPage,
		headers: {
			"content-type": "text/html; charset=utf-8",
			"cache-control": "no-cache",
		},
	});
	// An error while a page is sent would end the server.
	expect(await ask("/%69ndex.html")).toMatchObject({
		body: startPage,
		headers: { "content-type": "text/html; charset=utf-8" },
	});
	expect(await ask("/demo%201.mp4", { range: "bytes=2-4" })).toMatchObject({
		status: 206,
		body: "234",
		headers: { "content-type": "video/mp4", "content-range": "bytes 2-4/10" },
	});
	const compressed = await ask("/built/a.js", {
		"accept-encoding": "br, gzip",
	});
	expect(compressed).toMatchObject({
		status: 200,
		headers: {
			"content-type": "text/javascript; charset=utf-8",
			"content-encoding": "gzip",
			"cache-control": "public, max-age=31536000, immutable",
		},
	});
	const { etag } = compressed.headers;
	expect(
		await ask("/built/a.js", {
			"accept-encoding": "gzip",
			"if-none-match": etag,
		}),
	).toMatchObject({ status: 304 });
	expect(await ask("/", {}, "POST")).toMatchObject({ status: 405 });
});

test("only the app's own scripts run, in no other site's frame, and may share memory", async () => {
	const { headers } = await ask("/");
	const hash = createHash("sha256").update("theme()").digest("base64");
	const policy = String(headers["content-security-policy"]);
	expect(policy).toMatch(/(^|; )default-src 'self';/);
	expect(policy).toContain(`'sha256-${hash}'`);
	expect(policy).not.toMatch(/script-src[^;]*('unsafe-|https?:|\*)/);
	expect(policy).toContain("frame-ancestors 'none'");
	const apart = {
		"cross-origin-embedder-policy": "require-corp",
		"cross-origin-opener-policy": "same-origin",
		"x-content-type-options": "nosniff",
	};
	expect(headers).toMatchObject(apart);
	// A worker is refused without them.
	expect((await ask("/built/a.js")).headers).toMatchObject(apart);
});

test("pages may speak with the server of people's files, also where an older one is kept", async () => {
	fileServer = "https://files.example.com";
	const { headers } = await ask("/");
	const worker = await ask("/service-worker.js");
	fileServer = undefined;
	expect(headers["content-security-policy"]).toMatch(
		/connect-src [^;]* https:\/\/files\.example\.com(;|$)/,
	);
	const scope: { appFiles?: { versions: object } } = {};
	new Function("self", `with (self) { ${worker.body} }`)(scope);
	expect(scope.appFiles?.versions).not.toEqual({ "/": "1" });
});

test("a missing file is no start page, and nothing outside the folder is served", async () => {
	for (const path of [
		"/none.png",
		"/built",
		"/built/",
		"/../secret.txt",
		"/..%2fsecret.txt",
		"/%2e%2e/secret.txt",
		"/built/..%5c..%5c..%5csecret.txt",
		"/remote_ui/../secret.txt",
		"/remote_ui/%2e%2e/secret.txt",
		"/remote_ui/..%2fsecret.txt",
		"/remote_ui/tour/",
		"/a%00",
		"/%",
		"//",
	]) {
		const { status, body } = await ask(path);
		expect([path, (status ?? 0) >= 400 && status !== 500]).toEqual([
			path,
			true,
		]);
		expect(body).not.toMatch(/secret$|start page/);
	}
});

test("the operator's screens are served as they are now", async () => {
	expect(await ask("/remote_ui/tour/a.rfwtxt")).toMatchObject({
		status: 200,
		headers: { "cache-control": "no-cache" },
		body: screen,
	});
});

test("a screen with a mistake is left aside, and the operator told once where it is", async () => {
	const told = vi.spyOn(console, "error").mockReturnValue();
	for (const time of [1, 2])
		for (const [name, status] of Object.entries({
			"a.copy.json": 200,
			"wrong.copy.json": 404,
			"wrong.rfwtxt": 404,
		}))
			expect(await ask(`/remote_ui/tour/${name}`), `${time}`).toMatchObject({
				status,
			});
	expect(told.mock.calls).toEqual([
		[expect.stringMatching(/wrong\.copy\.json is left aside: Line 2/)],
		[expect.stringMatching(/wrong\.rfwtxt is left aside: Line 1/)],
	]);
	told.mockRestore();
});
