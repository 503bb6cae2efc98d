/*
 * Shows what people let the app tell its makers in the last 90 days, while the server runs on
 * this machine:
 *
 *   npm run usage           what broke, the latest first
 *   npm run usage events    what was used, and on how many phones
 */
import { askAsOperator } from "./askAsOperator.mjs";

const { crashes, events } = await askAsOperator("/api/usage");
const isAboutEvents = process.argv[2] === "events";
if (!(isAboutEvents ? events : crashes).length)
	console.log(
		isAboutEvents
			? "Nobody has let the app tell what they used"
			: "Nothing broke on the phones of those who let the app tell",
	);
if (isAboutEvents)
	for (const { name, parameters, count, phones, proPhones } of events) {
		const ofThem = Number(proPhones) ? `, ${proPhones} with Pro` : "";
		console.log(
			`${count} × on ${phones} phones${ofThem}  ${name} ${JSON.stringify(parameters)}`,
		);
	}
else
	for (const { kind, places, steps, ...crash } of crashes) {
		const { count, version, browser, firstAt, lastAt } = crash;
		console.log(`${count} × ${kind}, ${firstAt} to ${lastAt}`);
		console.log(`  ${version}, ${browser.replace(/\p{C}/gu, " ")}`);
		console.log(places.replace(/^/gm, "    "));
		console.log(`  after ${steps.join(", ")}\n`);
	}
