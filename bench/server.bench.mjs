import { readFile } from "node:fs/promises";
import { buildTestProgram } from "../server/testing/testProgram.ts";
import { createJob, upload, visitorOf } from "../server/testing/testVisitor.ts";
import { film } from "../test/film.ts";

// 500 phones at once, each signed in and watching a document: they send a job, watch it
// and ask on. What a call takes, against an empty answer of the same server under the same
// load: at most 5 times.

const phones = 500;
export default async function ({ report }) {
	// Beside the store that tests have for files, that would be measured and not the server.
	const server = await buildTestProgram("all in itself");
	server.start();
	const { address } = server;
	const calls = [];
	const empty = [];
	async function timed(times, ask, expected) {
		const began = performance.now();
		const response = await ask();
		times.push(performance.now() - began);
		if (response.status !== expected)
			throw new Error(`${response.url} answered ${response.status}`);
		return response;
	}
	const emptyAnswer = () =>
		timed(empty, () => fetch(`${address}/built/none.js`), 404);

	async function signIn() {
		const phone = visitorOf(address);
		const { status } = await phone("auth/sign-in/anonymous", {});
		if (status !== 200) throw new Error(`Signing in answered ${status}`);
		return phone;
	}

	async function callFrom(phone) {
		// They don't start in the same millisecond.
		await new Promise((done) => setTimeout(done, Math.random() * 5000));
		const credit = (await phone("live?userCredit")).body.getReader();
		await credit.read();
		await upload(address, phone, "remote/a.mp4", content);
		const { job_id } = await timed(
			calls,
			() => createJob(phone, "remote/a.mp4"),
			200,
		);
		const news = (await phone(`live?jobs/${job_id}`)).body.getReader();
		await news.read();
		for (let round = 0; round < 5; round++) {
			await emptyAnswer();
			const data = { path: `remote/${round}.mp4`, size: 1000 };
			await timed(calls, () => phone("call/s3_upload_url", data), 200);
			await new Promise((done) => setTimeout(done, 1000 * Math.random()));
		}
		await timed(calls, () => phone("call/job_cancel", { job_id }), 200);
		// It is told, and that is all.
		while (!(await news.read()).done);
		await credit.cancel();
	}

	const content = await readFile(film);
	try {
		while (!(await fetch(`${address}/api/auth/get-session`).catch(() => {})))
			await new Promise((done) => setTimeout(done, 200));
		const signedIn = [];
		while (signedIn.length < phones)
			signedIn.push(...(await Promise.all(Array.from({ length: 20 }, signIn))));
		await Promise.all(signedIn.map(callFrom));
		const late = (times) =>
			times.sort((a, b) => a - b)[Math.floor(times.length * 0.95)];
		report("server-call", late(calls), "ms");
		report("server-load", late(calls) / late(empty), "×");
	} finally {
		await server.kill();
		await server.remove();
	}
}
