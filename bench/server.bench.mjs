import { fork } from "node:child_process";
import { randomUUID } from "node:crypto";
import { once } from "node:events";
import { readFile, rm } from "node:fs/promises";
import { join } from "node:path";
import {
	projectName,
	templateFolder,
	templateUploads,
} from "../protocol/templates/templates.ts";
import { root } from "../scripts/install.mjs";
import { linkIn, newestMail } from "../server/testing/newestMail.ts";
import { buildServer, openTestProgram } from "../server/testing/testProgram.ts";
import {
	createJob,
	signInByMail,
	upload,
	visitorOf,
} from "../server/testing/testVisitor.ts";
import { film } from "../test/film.ts";

// 500 phones at once, each signed in and watching a document: they send a job, watch it
// and ask on. What a call takes, against an empty answer of the same server under the same
// load: at most 5 times. Once more with a network beside them that does its worst.

const phones = 500;
const most = 5;

/** Lets somebody with an account, and all guests of their network, attack until `end`. */
async function attack({ address, folder }) {
	const cookies = new Map();
	const eve = visitorOf(address, "2001:db8:66:6::1", randomUUID(), cookies);
	const mailedLink = async () => linkIn(await newestMail(folder));
	await signInByMail({ mailedLink }, eve, "eve@example.com");
	const tid = randomUUID();
	const clips = (kind) =>
		Array.from({ length: 500 }, (_, at) => {
			const assetUrl = `${templateFolder(tid)}${kind}${at}.mp4`;
			const slotInfo = { isReplaceable: false, assetUrl };
			return { clipId: `${kind}${at}`, durationSec: 1, slotInfo };
		});
	const template = JSON.stringify({
		videoClips: clips("a"),
		audioClips: clips("b"),
		videoOverlayClips: clips("c"),
	});
	await upload(address, eve, templateUploads(tid) + projectName, template);
	const cookie = [...cookies].map((pair) => pair.join("=")).join("; ");
	const program = join(root, "bench/attacker.mjs");
	const attacker = fork(program, [JSON.stringify({ address, cookie, tid })]);
	return async () => {
		const told = once(attacker, "message");
		attacker.kill();
		const [statuses] = await told;
		const answers = Object.entries(statuses).map((pair) => pair.join(": "));
		console.log(`The attacker was answered\n  ${answers.join("\n  ")}`);
	};
}
export default async function ({ report }) {
	const program = buildServer();
	try {
		for (const isAttacked of [false, true]) {
			const name = isAttacked ? "attacked-server" : "server";
			const { call, load } = await measure(program, isAttacked);
			report(`${name}-call`, call, "ms");
			report(`${name}-load`, load, "×", most);
		}
	} finally {
		await rm(program, { recursive: true });
	}
}

async function measure(program, isAttacked) {
	// Beside the store that tests have for files, that would be measured and not the server.
	const server = await openTestProgram(program, "all in itself");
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
		const endAttack = isAttacked ? await attack(server) : undefined;
		await Promise.all(signedIn.map(callFrom)).finally(() => endAttack?.());
		const late = (times) =>
			times.sort((a, b) => a - b)[Math.floor(times.length * 0.95)];
		return { call: late(calls), load: late(calls) / late(empty) };
	} finally {
		await server.kill();
		await server.remove();
	}
}
