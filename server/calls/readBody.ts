import type { IncomingMessage } from "node:http";

/** Many times what any call needs. */
const mostBytes = 100_000;
const longestMs = 60_000;

const bodies = new WeakMap<IncomingMessage, Promise<string | undefined>>();

/** The text that came with a call; nothing when it is so much that it would fill the memory. */
export function readBody(
	request: IncomingMessage,
): Promise<string | undefined> {
	const body = bodies.get(request) ?? receive(request);
	bodies.set(request, body);
	return body;
}

async function receive(request: IncomingMessage): Promise<string | undefined> {
	const late = setTimeout(() => request.destroy(), longestMs);
	try {
		return await new Promise((done, fail) => {
			const parts: Buffer[] = [];
			let size = 0;
			request.on("data", (part: Buffer) => {
				size += part.length;
				if (size <= mostBytes) parts.push(part);
				else done(undefined);
			});
			request.once("end", () => done(Buffer.concat(parts).toString()));
			request.once("error", fail);
		});
	} finally {
		clearTimeout(late);
	}
}
