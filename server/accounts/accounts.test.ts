import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend } from "../testBackend.ts";

let server: Server;
let address: string;
let backend: Awaited<ReturnType<typeof openTestBackend>>;

beforeAll(async () => {
	server = createServer((request, response) =>
		backend.answer(request, response),
	).listen(0, "127.0.0.1");
	await new Promise((listening) => server.once("listening", listening));
	address = `http://localhost:${(server.address() as AddressInfo).port}`;
	backend = await openTestBackend(address);
});

afterAll(async () => {
	server.closeAllConnections();
	server.close();
	await backend.close();
});

/** A browser that keeps its cookies. */
function visitor() {
	const cookies = new Map<string, string>();
	async function ask(path: string, data?: object) {
		const response = await fetch(`${address}/api/auth/${path}`, {
			method: data ? "POST" : "GET",
			redirect: "manual",
			headers: {
				"content-type": "application/json",
				origin: address,
				cookie: [...cookies].map((pair) => pair.join("=")).join("; "),
			},
			body: data && JSON.stringify(data),
		});
		for (const cookie of response.headers.getSetCookie()) {
			const [, name = "", value = ""] = /^([^=]+)=([^;]*)/.exec(cookie) ?? [];
			cookies.set(name, value);
		}
		return response;
	}
	return {
		ask,
		async user() {
			return (await (await ask("get-session")).json())?.user;
		},
		async open(token: string, email: string) {
			const query = new URLSearchParams({ token, email });
			return (await ask(`magic-link/verify?${query}`)).status;
		},
	};
}

async function mailedToken(email: string): Promise<string> {
	await visitor().ask("sign-in/magic-link", { email });
	return (await backend.mailedLink()).searchParams.get("oobCode") as string;
}

test("a guest signs in by the link in a mail, once, and only as who asked for it", async () => {
	const ann = visitor();
	await ann.ask("sign-in/anonymous", {});
	const guest = await ann.user();
	expect(guest.isAnonymous).toBe(true);

	const token = await mailedToken("Ann@example.com");
	expect(await ann.open(token, "eve@example.com")).toBe(403);
	expect((await ann.user()).id).toBe(guest.id);
	expect(await ann.open(token, "ann@example.com")).toBe(200);
	expect(await ann.user()).toMatchObject({
		email: "ann@example.com",
		emailVerified: true,
		isAnonymous: false,
	});
	const thief = visitor();
	await thief.open(token, "ann@example.com");
	expect(await thief.user()).toBeUndefined();

	// The same account on another phone.
	const phone = visitor();
	await phone.open(await mailedToken("ann@example.com"), "ann@example.com");
	expect((await phone.user()).id).toBe((await ann.user()).id);
	await phone.ask("sign-out", {});
	expect(await phone.user()).toBeUndefined();

	expect((await ann.ask("delete-user", {})).status).toBe(200);
	expect(await ann.user()).toBeUndefined();
});
