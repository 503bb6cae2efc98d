import { createHmac } from "node:crypto";
import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";

const { PORT = "8080", DATA_FOLDER = "data", SECRET, PUBLIC_URL } = process.env;

/** The server that runs on this machine. */
const server = `http://localhost:${PORT}`;

/** Where the operator's browser finds what is shown, wherever it runs. */
export const address = PUBLIC_URL?.replace(/\/$/, "") || server;

/** Asks it for what only whoever runs it may know; sends `order` where there is one. */
export async function askAsOperator(path, order) {
	const response = await fetch(server + path, {
		method: order ? "POST" : "GET",
		headers: { authorization: `Bearer ${operatorKey()}` },
		body: order && JSON.stringify(order),
	}).catch(() =>
		stop(`No server answers at ${server}: does it run, with PORT=${PORT}?`),
	);
	if (response.status === 404 && order?.id) stop(`There is no ${order.id}`);
	if (response.status === 403)
		stop("The server has another SECRET, or another DATA_FOLDER, than this");
	if (!response.ok) stop(`The server refused this: ${response.status}`);
	return response.json();
}

function operatorKey() {
	const file = join(DATA_FOLDER, "secret");
	if (!SECRET && !existsSync(file))
		stop(`There is no ${file}: has the server been started here?`);
	const secret = SECRET || readFileSync(file, "utf8");
	return createHmac("sha256", secret).update("moderate").digest("hex");
}

export function stop(message) {
	console.error(message);
	process.exit(1);
}
