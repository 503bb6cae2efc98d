import { randomBytes } from "node:crypto";

export type Visitor = (path: string, data?: object) => Promise<Response>;

/** A browser that keeps its cookies, and asks the server at this address. */
export function visitorOf(address: string): Visitor {
	const cookies = new Map<string, string>();
	const network = `2001:db8:${randomBytes(4)
		.toString("hex")
		.replace(/(?=.{4}$)/, ":")}::1`;
	return async (path, data) => {
		const response = await fetch(`${address}/api/${path}`, {
			method: data ? "POST" : "GET",
			redirect: "manual",
			headers: {
				"content-type": "application/json",
				origin: address,
				"x-forwarded-for": network,
				cookie: [...cookies].map((pair) => pair.join("=")).join("; "),
			},
			body: data && JSON.stringify(data),
		});
		for (const cookie of response.headers.getSetCookie()) {
			const [, name = "", value = ""] = /^([^=]+)=([^;]*)/.exec(cookie) ?? [];
			cookies.set(name, value);
		}
		return response;
	};
}

/** Puts a file into the visitor's folder; answers the status. */
export async function upload(
	address: string,
	visitor: Visitor,
	path: string,
	content: BodyInit,
): Promise<number> {
	const answer = await visitor("call/s3_upload_url", { paths: [path] });
	const { urls } = await answer.json();
	const put = { method: "PUT", body: content };
	return (await fetch(address + urls[path], put)).status;
}

/** Has the film with this path worked on; the answer names the job. */
export function createJob(visitor: Visitor, path: string): Promise<Response> {
	const route = "/video/interpolate";
	return visitor("call/job_create", { route, path_in_video: path });
}
