/*
 * Shows what people let the app tell its makers in the last 90 days, while the server runs on
 * this machine:
 *
 *   npm run usage           what broke, the latest first
 *   npm run usage events    what was used, and on how many phones
 */
import { createHmac } from "node:crypto";
import { readFileSync } from "node:fs";
import { join } from "node:path";

const { PORT = "8080", DATA_FOLDER = "data", SECRET } = process.env;
const secret = SECRET ?? readFileSync(join(DATA_FOLDER, "secret"), "utf8");
const key = createHmac("sha256", secret).update("moderate").digest("hex");
const response = await fetch(`http://localhost:${PORT}/api/usage`, {
	headers: { authorization: `Bearer ${key}` },
});
if (!response.ok)
	throw new Error(`The server refused this: ${response.status}`);
const { crashes, events } = await response.json();
if (process.argv[2] === "events")
	for (const { name, parameters, count, phones } of events)
		console.log(
			`${count} × on ${phones} phones  ${name} ${JSON.stringify(parameters)}`,
		);
else
	for (const { kind, places, steps, ...crash } of crashes) {
		const { count, version, browser, firstAt, lastAt } = crash;
		console.log(`${count} × ${kind}, ${firstAt} to ${lastAt}`);
		console.log(`  ${version}, ${browser.replace(/\p{C}/gu, " ")}`);
		console.log(places.replace(/^/gm, "    "));
		console.log(`  after ${steps.join(", ")}\n`);
	}
