import type { ServerResponse } from "node:http";
import { jobStatus } from "../../protocol/jobs.ts";
import type { Jobs } from "./jobs.ts";

/** Tells how a job stands, now and after every change, until it has ended. */
export async function sendJobNews(
	jobs: Jobs,
	owner: string,
	id: string,
	response: ServerResponse,
): Promise<void> {
	let sending = Promise.resolve();
	const send = () => {
		sending = sending.then(async () => {
			const news = await jobs.read(owner, id);
			if (response.writableEnded) return;
			response.write(`data: ${JSON.stringify(news ?? null)}\n\n`);
			if (!news || news.status >= jobStatus.done) response.end();
		});
		sending.catch((error) => {
			console.error(error);
			response.destroy();
		});
	};
	const stopWatching = jobs.watch(id, send);
	// Proxies close what says nothing.
	const breath = setInterval(() => response.write(":\n\n"), 20_000);
	response.once("close", () => {
		clearInterval(breath);
		stopWatching();
	});
	response.writeHead(200, { "content-type": "text/event-stream" });
	send();
}
