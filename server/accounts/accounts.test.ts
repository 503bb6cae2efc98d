import { afterAll, beforeAll, describe, expect, test } from "vitest";
import {
	openTestServer,
	surroundings,
	type TestServer,
} from "../testing/testServer.ts";
import type { Visitor } from "../testing/testVisitor.ts";

describe.each(surroundings)("with %s", (around) => {
	let server: TestServer;

	beforeAll(async () => {
		server = await openTestServer(around);
	});

	afterAll(() => server.close());

	const userOf = async (visitor: Visitor) =>
		(await (await visitor("auth/get-session")).json())?.user;

	async function mailedToken(email: string): Promise<string> {
		await server.visitor()("auth/sign-in/magic-link", { email });
		return (await server.mailedLink()).searchParams.get("oobCode") as string;
	}

	async function open(visitor: Visitor, token: string, email: string) {
		const query = new URLSearchParams({ token, email });
		return (await visitor(`auth/magic-link/verify?${query}`)).status;
	}

	test("a guest signs in by the link in a mail, once, and only as who asked for it", async () => {
		const ann = server.visitor();
		await ann("auth/sign-in/anonymous", {});
		const guest = await userOf(ann);
		expect(guest.isAnonymous).toBe(true);

		const token = await mailedToken("Ann@example.com");
		expect(await open(ann, token, "eve@example.com")).toBe(403);
		expect((await userOf(ann)).id).toBe(guest.id);
		expect(await open(ann, token, "ann@example.com")).toBe(200);
		expect(await userOf(ann)).toMatchObject({
			email: "ann@example.com",
			emailVerified: true,
			isAnonymous: false,
		});
		const thief = server.visitor();
		await open(thief, token, "ann@example.com");
		expect(await userOf(thief)).toBeUndefined();

		// The same account on another phone.
		const phone = server.visitor();
		await open(phone, await mailedToken("ann@example.com"), "ann@example.com");
		expect((await userOf(phone)).id).toBe((await userOf(ann)).id);
		await phone("auth/sign-out", {});
		expect(await userOf(phone)).toBeUndefined();

		expect((await ann("auth/delete-user", {})).status).toBe(200);
		expect(await userOf(ann)).toBeUndefined();
	});

	test("nobody waits for a mail that never comes", async () => {
		const bob = server.visitor();
		const email = "Bob@example.com";
		const password = "Correct-Horse";
		const refusalOf = async (path: string, data: object) => {
			const answer = await (await bob(`auth/${path}`, data)).json();
			return answer.code;
		};
		const reset = () => refusalOf("request-password-reset", { email });
		const signUp = () =>
			refusalOf("sign-up/email", { email, password, name: "Bob" });
		expect(await reset()).toBe("USER_NOT_FOUND");
		expect(await signUp()).toBeUndefined();
		expect(await signUp()).toBe("USER_ALREADY_EXISTS");
		expect(await reset()).toBeUndefined();
	});

	test("a whole train behind one address gets in", async () => {
		const begin = () =>
			fetch(`${server.address}/api/auth/sign-in/anonymous`, {
				method: "POST",
				headers: {
					"content-type": "application/json",
					origin: server.address,
					"x-forwarded-for": "203.0.113.7",
				},
				body: "{}",
			});
		const answers = await Promise.all(Array.from({ length: 20 }, begin));
		expect(answers.filter(({ ok }) => !ok)).toEqual([]);
	});

	test("nobody floods an address with mails", async () => {
		const eve = server.visitor();
		const statuses = [];
		for (let mail = 0; mail < 6; mail++) {
			const data = { email: "ann@example.com" };
			statuses.push((await eve("auth/sign-in/magic-link", data)).status);
		}
		expect(statuses).toEqual([200, 200, 200, 200, 200, 429]);
	});
});

test("a mail that can't be sent is told", async () => {
	const mailServer = "smtp://127.0.0.1:9";
	const server = await openTestServer("all in itself", { mailServer });
	try {
		const bob = server.visitor();
		const account = { email: "Bob@example.com", password: "Correct-Horse" };
		const asked = [
			["sign-up/email", { ...account, name: "Bob" }],
			["sign-in/email", account],
			["request-password-reset", { email: account.email }],
		] as const;
		for (const [path, data] of asked) {
			const answer = await (await bob(`auth/${path}`, data)).json();
			expect(answer.code, path).toBe("UNAVAILABLE");
		}
	} finally {
		await server.close();
	}
});
