/*
 * Decides which templates everybody sees, while the server runs on this machine:
 *
 *   npm run moderate                     those that wait, the oldest first
 *   npm run moderate show ID             one of them, and where to look at it
 *   npm run moderate approve ID [ID …]   everybody sees them
 *   npm run moderate reject ID [ID …]    only their authors do
 */
import { createHmac } from "node:crypto";
import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";

const { PORT = "8080", DATA_FOLDER = "data", SECRET } = process.env;
const server = `http://localhost:${PORT}`;
const [action = "list", ...ids] = process.argv.slice(2);
const file = join(DATA_FOLDER, "secret");
if (!SECRET && !existsSync(file))
	stop(`There is no ${file}: has the server been started here?`);
const secret = SECRET ?? readFileSync(file, "utf8");

if (action === "list") {
	const waiting = await ask({ action });
	for (const template of waiting) tell(template);
	console.log(`${waiting.length} wait`);
} else if (["show", "approve", "reject"].includes(action) && ids.length)
	for (const tid of ids) tell(await ask({ action, tid }));
else stop("npm run moderate [list | show ID | approve ID … | reject ID …]");

async function ask(order) {
	const response = await fetch(`${server}/api/moderate`, {
		method: "POST",
		headers: {
			authorization: `Bearer ${createHmac("sha256", secret).update("moderate").digest("hex")}`,
		},
		body: JSON.stringify(order),
	}).catch(() => stop(`No server answers at ${server}`));
	if (response.status === 404) stop(`There is no template ${order.tid}`);
	if (!response.ok) stop(`The server refused this: ${response.status}`);
	return response.json();
}

function tell({ id, name, description, owner, status, facts, createdAt }) {
	const places = facts.slotCountVideo + facts.slotCountImageOverlay;
	console.log(`${id}  ${status}  ${createdAt}  by ${owner}`);
	console.log(
		`  ${printable(name)}${description && `: ${printable(description)}`}`,
	);
	console.log(`  ${facts.totalDurationSec.toFixed(1)} s, ${places} places`);
	console.log(`  ${server}/api/tpl/${id}/preview.mp4`);
}

/** What others have written must not steer the terminal. */
function printable(text) {
	return text.replace(/[\p{C}\p{Z}]+/gu, " ");
}

function stop(message) {
	console.error(message);
	process.exit(1);
}
