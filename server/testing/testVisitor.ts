import { randomBytes, randomUUID } from "node:crypto";
import type {
	DocumentNews,
	DocumentPath,
	Documents,
} from "../../protocol/documents.ts";
import type { JobNews } from "../../protocol/jobs.ts";
import { browserHeader } from "../../protocol/mailedLinks.ts";
import {
	projectName,
	templateUploads,
	thumbnailName,
} from "../../protocol/templates/templates.ts";

export type Visitor = (
	path: string,
	data?: object,
	stop?: AbortSignal,
) => Promise<Response>;

/** Nobody else's. */
const newNetwork = () =>
	`2001:db8:${randomBytes(4)
		.toString("hex")
		.replace(/(?=.{4}$)/, ":")}::1`;

/** A browser that keeps its cookies, and asks the server at this address. */
export function visitorOf(
	address: string,
	network: string = newNetwork(),
	secret: string = randomUUID(),
	/** Those who share them are phones of one account. */
	cookies = new Map<string, string>(),
): Visitor {
	return async (path, data, stop) => {
		const response = await fetch(`${address}/api/${path}`, {
			method: data ? "POST" : "GET",
			redirect: "manual",
			headers: {
				"content-type": "application/json",
				origin: address,
				"x-forwarded-for": network,
				[browserHeader]: secret,
				cookie: [...cookies].map((pair) => pair.join("=")).join("; "),
			},
			body: data && JSON.stringify(data),
			signal: stop,
		});
		for (const cookie of response.headers.getSetCookie()) {
			const [, name = "", value = ""] = /^([^=]+)=([^;]*)/.exec(cookie) ?? [];
			cookies.set(name, value);
		}
		return response;
	};
}

/** Sends a small file for a job. */
export async function upload(
	address: string,
	visitor: Visitor,
	path: string,
	content: Uint8Array<ArrayBuffer> | string,
	version = "",
): Promise<void> {
	const data = { path, size: Buffer.from(content).length, version };
	const { urls } = await (await visitor("call/s3_upload_url", data)).json();
	const parts = Object.values(urls as Record<string, string>);
	for (const part of parts) {
		const put = { method: "PUT", body: content };
		const { ok, status } = await fetch(new URL(part, address), put);
		if (!ok) throw new Error(`The part was answered with ${status}`);
	}
	const { ok, status } = await visitor("call/s3_upload_finish", data);
	if (!ok) throw new Error(`The upload was answered with ${status}`);
}

/** Has the film with this path worked on; the answer names the job. */
export async function createJob(
	visitor: Visitor,
	path: string,
	id: string = randomUUID(),
	price?: number,
): Promise<{ status: number; job_id: string; code?: string }> {
	const route = "/video/interpolate";
	const order = { job_id: id, route, path_in_video: path, price };
	const answer = await visitor("call/job_create", order);
	const { code } = await answer.json();
	return { status: answer.status, job_id: id, code };
}

type Outbox = { mailedLink(to?: string): Promise<URL> };

/** What redeems the newest mail, for the browser that asked for it. */
export async function mailedToken(
	{ mailedLink }: Outbox,
	visitor: Visitor,
	email?: string,
): Promise<string> {
	const code = (await mailedLink(email)).searchParams.get("oobCode");
	const link = await visitor("auth/mailed-link", { code });
	return (await link.json()).token;
}

/** Opens the link of a mail, which makes the account when there is none. */
export async function signInByMail(
	outbox: Outbox,
	visitor: Visitor,
	email: string,
): Promise<void> {
	await visitor("auth/sign-in/magic-link", { email });
	const token = await mailedToken(outbox, visitor, email);
	await visitor(`auth/magic-link/verify?token=${token}`);
}

/** The id of the account, or of the guest, that a browser is signed in to. */
export async function idOf(visitor: Visitor): Promise<string> {
	return (await (await visitor("auth/get-session")).json()).user.id;
}

/** What a document says now. */
export async function readDocument<Path extends DocumentPath>(
	visitor: Visitor,
	path: Path,
): Promise<Documents[Path]> {
	const reader = (await visitor(`live?${path}`)).body?.getReader();
	const { value } = (await reader?.read()) ?? {};
	await reader?.cancel();
	return contentsIn(new TextDecoder().decode(value))[0] as Documents[Path];
}

/** All that is told of a job until it has ended. */
export async function newsOf(
	visitor: Visitor,
	job: string,
): Promise<(JobNews | null)[]> {
	const news = await (await visitor(`live?jobs/${job}`)).text();
	return contentsIn(news) as (JobNews | null)[];
}

function contentsIn(news: string): unknown[] {
	return [...news.matchAll(/^data: (.*)$/gm)].map(
		([, change = ""]) => (JSON.parse(change) as DocumentNews).document,
	);
}

/** Sends a template of one replaceable clip, with whatever else is in it, and gives it. */
export async function giveTemplate(
	address: string,
	visitor: Visitor,
	tid: string,
	{
		film = {},
		files = {},
		stop,
		...more
	}: {
		stop?: AbortSignal;
		film?: object;
		files?: Record<string, string>;
		name?: string;
		is_private?: boolean;
		made_of?: string;
	} = {},
): Promise<{ status: number; code?: string }> {
	const slotInfo = { isReplaceable: true, slotMinSourceDurationSec: 3 };
	const videoClips = [{ clipId: "clip_0", durationSec: 3, slotInfo }];
	const template = JSON.stringify({ videoClips, ...film });
	const sent = { [projectName]: template, [thumbnailName]: "tiny", ...files };
	for (const [name, content] of Object.entries(sent))
		await upload(address, visitor, templateUploads(tid) + name, content);
	const order = { tid, name: "Summer", is_private: false, ...more };
	const answer = await visitor("call/template_publish", order, stop);
	return { status: answer.status, ...(await answer.json()) };
}
