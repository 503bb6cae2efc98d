import { randomUUID } from "node:crypto";
import { sql } from "kysely";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import {
	openTestServer,
	surroundings,
	type TestServer,
} from "../testing/testServer.ts";
import {
	idOf,
	mailedToken,
	upload,
	type Visitor,
	visitorOf,
} from "../testing/testVisitor.ts";
import { Forgotten } from "./forgotten.ts";

describe.each(surroundings)("with %s", (around) => {
	let server: TestServer;

	beforeAll(async () => {
		server = await openTestServer(around);
	});

	afterAll(() => server.close());

	const userOf = async (visitor: Visitor) =>
		(await (await visitor("auth/get-session")).json())?.user;

	async function askForLink(visitor: Visitor, email: string): Promise<string> {
		await visitor("auth/sign-in/magic-link", { email });
		return mailedToken(server, visitor);
	}

	const open = async (visitor: Visitor, token: string) =>
		(await visitor(`auth/magic-link/verify?token=${token}`)).status;

	test("a guest signs in by the link in a mail, once", async () => {
		const ann = await server.guest();
		const token = await askForLink(ann, "Ann@example.com");
		expect(await open(ann, token)).toBe(200);
		expect(await userOf(ann)).toMatchObject({
			email: "ann@example.com",
			emailVerified: true,
			isAnonymous: false,
		});
		await ann("auth/sign-out", {});
		await open(ann, token);
		expect(await userOf(ann)).toBeUndefined();

		// The same account again, and on another phone.
		await open(ann, await askForLink(ann, "ann@example.com"));
		const phone = server.visitor();
		await open(phone, await askForLink(phone, "ann@example.com"));
		expect((await userOf(phone)).id).toBe((await userOf(ann)).id);
		await phone("auth/sign-out", {});
		expect(await userOf(phone)).toBeUndefined();

		expect((await ann("auth/delete-user", {})).status).toBe(200);
		expect(await userOf(ann)).toBeUndefined();
	});

	test("a crowd that signs up keeps nobody else waiting", async () => {
		const ann = await server.guest();
		let signedUp = 0;
		const crowd = Array.from({ length: 8 }, async (_, place) => {
			const email = `crowd-${place}@example.com`;
			const account = { email, password: "One-Of-Many", name: "One" };
			const { status } = await server.visitor()("auth/sign-up/email", account);
			signedUp++;
			return status;
		});
		await Promise.race(crowd);
		expect((await ann("call/credits_changes", {})).status).toBe(200);
		expect(signedUp).toBeLessThan(6);
		expect(new Set(await Promise.all(crowd))).toEqual(new Set([200]));
	});

	test("what a stranger had mailed does nothing for whoever opens it", async () => {
		const [eve, bob] = [server.visitor(), server.visitor()];
		await bob("auth/sign-in/anonymous", {});
		const guest = await userOf(bob);

		// It would take the guest and all their things into the stranger's account.
		const signIn = await askForLink(eve, "eve@example.com");
		expect(await open(bob, signIn)).toBe(403);
		expect(await userOf(bob)).toEqual(guest);
		expect(await open(eve, signIn)).toBe(200);

		// It would open an account with the stranger's password for Carl's address.
		const carl = server.visitor();
		const account = { email: "carl@example.com", password: "Evil-Horse" };
		await eve("auth/sign-up/email", { ...account, name: "Carl" });
		const verify = `auth/verify-email?token=${await mailedToken(server, eve)}`;
		expect((await carl(verify)).status).toBe(403);
		expect((await eve("auth/sign-in/email", account)).status).toBe(403);

		// Whoever reads another's mail gets no further, either.
		await open(carl, await askForLink(carl, "carl@example.com"));
		expect((await eve("auth/sign-in/email", account)).status).toBe(401);
		await carl("auth/request-password-reset", { email: "carl@example.com" });
		const token = await mailedToken(server, carl);
		for (const [path, data] of [
			["auth/reset-password", { token }],
			[`auth/reset-password?token=${token}`, { token: "" }],
		] as const) {
			const reset = { ...data, newPassword: "Evil-Horse" };
			expect((await eve(path, reset)).status).toBe(403);
		}
		const newPassword = "Good-Horse";
		const reset = await carl("auth/reset-password", { token, newPassword });
		expect(reset.status).toBe(200);
	});

	test("a code takes the link's place in the browser that asked for it, with few tries", async () => {
		const [ann, safari] = [server.visitor(), server.visitor()];
		const read = async (visitor: Visitor, code: string) =>
			(await visitor("auth/mailed-link", { code })).json();
		const token = await askForLink(ann, "ann@example.com");
		const id = (await server.mailedLink()).searchParams.get("oobCode") ?? "";
		const code = await server.mailedCode();
		const link = { mode: "signIn", email: "ann@example.com" };
		expect(await read(safari, id)).toEqual({ ...link, code });
		expect(await read(safari, code)).toEqual({ code: "INVALID_TOKEN" });
		expect(await read(ann, id)).toEqual({ ...link, token });
		expect(await read(ann, code)).toEqual({ ...link, token });
		// Nothing that we have mailed, however it was bent on its way.
		for (const bent of [`${id}\0`, "1234567\0", `${id}\ud800`])
			expect(await read(ann, bent)).toEqual({ code: "INVALID_TOKEN" });
		expect(await open(ann, `${token}%00`)).toBe(403);

		const wrong = code === "00000000" ? "00000001" : "00000000";
		await Promise.all(Array.from({ length: 4 }, () => read(ann, wrong)));
		expect(await read(ann, code)).toEqual({ code: "INVALID_TOKEN" });
		expect(await open(ann, token)).toBe(200);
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

	test("a whole train behind one address gets in, and its mails", async () => {
		const ask = (path: string, data: object) =>
			fetch(`${server.address}/api/auth/${path}`, {
				method: "POST",
				headers: {
					"content-type": "application/json",
					origin: server.address,
					"x-forwarded-for": "203.0.113.7",
				},
				body: JSON.stringify(data),
			});
		const answers = await Promise.all(
			Array.from({ length: 20 }, async (_, seat) => [
				await ask("sign-in/anonymous", {}),
				await ask("sign-in/magic-link", { email: `seat${seat}@example.com` }),
			]),
		);
		expect(answers.flat().filter(({ ok }) => !ok)).toEqual([]);
	});

	test("a cookie opens nothing once its phone has signed out, or the password is another", async () => {
		const email = "eva@example.com";
		const account = { email, password: "Correct-Horse" };
		const cookies = new Map<string, string>();
		const phone = visitorOf(server.address, undefined, "one", cookies);
		await phone("auth/sign-up/email", { ...account, name: "Eva\0" });
		const verify = await mailedToken(server, phone);
		await phone(`auth/verify-email?token=${verify}`);
		const reads = async (visitor: Visitor) =>
			(await visitor("call/s3_list", { path: "profiles" })).status;
		for (const end of [
			() => phone("auth/sign-out", {}),
			async () => {
				await phone("auth/request-password-reset", { email });
				const token = await mailedToken(server, phone);
				const newPassword = "Better-Horse";
				await phone("auth/reset-password", { token, newPassword });
			},
		]) {
			await phone("auth/sign-in/email", account);
			const stolen = visitorOf(
				server.address,
				undefined,
				"two",
				new Map(cookies),
			);
			expect(await reads(stolen)).toBe(200);
			const live = await stolen("live?userCredit");
			await end();
			// It tells nothing more, either.
			await live.text();
			await expect.poll(() => reads(stolen), { timeout: 2000 }).toBe(401);
		}
	});

	test("nobody guesses a password from everywhere, nor locks its owner out", async () => {
		const email = "flo@example.com";
		const account = { email, password: "Correct-Horse" };
		const flo = server.visitor();
		await flo("auth/sign-up/email", { ...account, name: "Flo" });
		await flo(`auth/verify-email?token=${await mailedToken(server, flo)}`);
		const guess = async () => {
			const wrong = { email: "Flo@example.com", password: randomUUID() };
			return (await server.visitor()("auth/sign-in/email", wrong)).status;
		};
		const guesses = await Promise.all(Array.from({ length: 30 }, guess));
		expect(guesses.filter((status) => status === 401)).toHaveLength(20);
		expect(guesses.filter((status) => status === 429)).toHaveLength(10);
		expect((await flo("auth/sign-in/email", account)).status).toBe(200);
	});

	test("what the app never asks for is closed, and nobody stores books", async () => {
		const eve = await server.guest();
		const image = "a".repeat(90_000);
		const account = { email: "eve@example.com", password: "Correct-Horse" };
		for (const [path, data, status] of [
			["update-user", { image: "a" }, 404],
			["list-sessions", undefined, 404],
			["sign-up/email", { ...account, name: "Eve", image }, 413],
			["callback/google?code=a&state=%00", undefined, 403],
		] as const)
			expect((await eve(`auth/${path}`, data)).status, path).toBe(status);
	});

	test("guests who come back no more are deleted with what they left, and what has had its time", async () => {
		const [here, away, out] = [
			await server.guest(),
			await server.guest(),
			await server.guest(),
		];
		const ids = await Promise.all([here, away, out].map(idOf));
		for (const guest of [here, away, out])
			await upload(server.address, guest, "profiles/a.json", "[]");
		await out("auth/sign-out", {});
		const ago = (days: number) => sql`now() - ${days} * interval '1 day'`;
		await sql`update "user" set "createdAt" = ${ago(100)}
			where id = any(${ids})`.execute(server.database);
		await sql`update "session" set "updatedAt" = ${ago(91)}
			where "userId" = ${ids[1]}`.execute(server.database);
		const signUp = (name: string) =>
			server.visitor()("auth/sign-up/email", {
				name,
				email: `${name}@example.com`,
				password: "Correct-Horse",
			});
		const member = await idOf(await server.member("confirmed"));
		await signUp("late");
		await signUp("recent");
		await sql`update "user" set "createdAt" = ${ago(8)}
			where id = ${member} or name = 'late'`.execute(server.database);
		await sql`update "mailedLinks" set "sentAt" = ${ago(8)}`.execute(
			server.database,
		);
		await sql`insert into "soundChecks" (sound, "askedAt")
			values ('old', ${ago(91)}), ('new', ${ago(89)})`.execute(server.database);
		await sql`insert into "session" (id, token, "userId", "expiresAt", "updatedAt")
			values ('ended', 'ended', ${member}, ${ago(1)}, ${ago(1)})`.execute(
			server.database,
		);
		const looking = new Forgotten(server.database);
		const left = () =>
			server.database
				.selectFrom("files")
				.select("owner")
				.where("owner", "in", ids)
				.execute();
		await expect.poll(left).toEqual([{ owner: ids[0] }]);
		await looking.close();
		const rows = (await server.allRows()).join();
		for (const gone of ["late@example.com", '"sound": "old"', '"ended"'])
			expect(rows).not.toContain(gone);
		for (const kept of ["recent@", "confirmed@", '"sound": "new"'])
			expect(rows).toContain(kept);
		expect((await here("call/s3_list", { path: "profiles" })).status).toBe(200);
	});

	test("nobody floods an address with mails, from however many places", async () => {
		const ask = async (path: string, data: object) =>
			(await server.visitor()(`auth/${path}`, data)).status;
		const spellings = [
			"kim@example.com",
			"K.im@example.com",
			"kim+1@example.com",
		];
		const statuses = await Promise.all(
			Array.from({ length: 12 }, (_, at) =>
				ask("sign-in/magic-link", { email: spellings[at % 3] }),
			),
		);
		expect(statuses.filter((status) => status === 200)).toHaveLength(10);
		const account = { email: "kim@example.com", password: "Correct-Horse" };
		expect(await ask("sign-up/email", { ...account, name: "Kim" })).toBe(429);
		expect(await ask("request-password-reset", account)).toBe(429);
		expect(await ask("sign-in/magic-link", { email: "tom@example.com" })).toBe(
			200,
		);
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
