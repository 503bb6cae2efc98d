import { randomUUID } from "node:crypto";
import { readdir, readFile } from "node:fs/promises";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { PGlite } from "@electric-sql/pglite";
import { afterAll, beforeAll, expect, test } from "vitest";
import { jobStatus } from "../../protocol/jobs.ts";
import { film } from "../../test/film.ts";
import { buildTestProgram } from "../testing/testProgram.ts";
import {
	createJob,
	newsOf,
	upload,
	type Visitor,
	visitorOf,
} from "../testing/testVisitor.ts";

/** KILLS=50 for a longer trial. */
const kills = Number(process.env.KILLS ?? 3);
const phonesAtOnce = 4;

interface Sent {
	visitor: Visitor;
	id: string;
	job: string;
	/** How it must end. */
	status: number;
}

let server: Awaited<ReturnType<typeof buildTestProgram>>;

beforeAll(async () => {
	server = await buildTestProgram();
	server.start();
});

afterAll(async () => {
	await server.kill();
	await server.remove();
});

/** As phones do: until there is an answer of a server that lives. */
async function again<T>(ask: () => Promise<T>): Promise<T> {
	for (;;) {
		try {
			return await ask();
		} catch {
			await wait(200);
		}
	}
}

const call = (visitor: Visitor, path: string, data?: object) =>
	again(async () => {
		const response = await visitor(path, data);
		if (response.status >= 500) throw new Error(await response.text());
		return response.json();
	});

const idOf = async (visitor: Visitor): Promise<string> =>
	(await call(visitor, "auth/get-session")).user.id;

/** A new phone with something for the server to do. */
async function send(content: Uint8Array<ArrayBuffer> | string): Promise<Sent> {
	const visitor = visitorOf(server.address);
	await call(visitor, "auth/sign-in/anonymous", {});
	const path = "remote/film.mp4";
	await again(() => upload(server.address, visitor, path, content));
	const job = randomUUID();
	await again(async () => {
		const { status } = await createJob(visitor, path, job);
		if (status !== 200) throw new Error(`The job was answered with ${status}`);
	});
	const isFilm = typeof content !== "string";
	const status = isFilm ? jobStatus.done : jobStatus.badInput;
	return { visitor, id: await idOf(visitor), job, status };
}

/** How a job has ended. */
const endOf = ({ visitor, job }: Sent) =>
	again(async () => {
		const news = (await newsOf(visitor, job)).at(-1);
		if (!news) throw new Error("There is no such job");
		return news;
	});

const limit = { timeout: 120_000 + kills * 60_000 };

test(
	"a server that is killed again and again ends every job once, and makes no half an account",
	limit,
	async () => {
		const content = await readFile(film);
		const sent: Sent[] = [];
		const members: string[] = [];
		let isOver = false;
		const keepSending = async (phone: number) => {
			while (!isOver) {
				sent.push(await send("Dear Ann,"));
				const email = `ann${phone}-${members.length}@example.com`;
				const member = { email, name: "Ann", password: "Correct-Horse" };
				const visitor = visitorOf(server.address);
				await call(visitor, "auth/sign-up/email", member);
				members.push(email);
				await wait(300);
			}
		};
		const phones = Array.from({ length: phonesAtOnce }, (_, i) =>
			keepSending(i),
		);
		for (let killed = 0; killed < kills; killed++) {
			const sending = send(content).then((film) => sent.push(film));
			await wait(Math.random() * 4000);
			await server.kill();
			server.start();
			await sending;
		}
		isOver = true;
		await Promise.all(phones);

		for (const one of sent) {
			const { status, download_url } = await endOf(one);
			expect(status).toBe(one.status);
			expect(await idOf(one.visitor)).toBe(one.id);
			if (download_url)
				expect((await fetch(server.address + download_url)).status).toBe(200);
		}
		for (const email of members) {
			const data = { email, password: "Correct-Horse" };
			const answer = await call(
				visitorOf(server.address),
				"auth/sign-in/email",
				data,
			);
			expect(answer.code).toBe("EMAIL_NOT_VERIFIED");
		}
		// What they would leave that were begun twice.
		await server.kill();
		const { folder } = server;
		expect(await readdir(join(folder, "files/jobs"))).toHaveLength(kills);
		const database = await PGlite.create(join(folder, "database"));
		const { rows } = await database.query("select id from jobs");
		expect(rows).toHaveLength(sent.length);
		await database.close();
		server.start();
	},
);
