/*
 * Decides what everybody sees, while the server runs on this machine:
 *
 *   npm run moderate                     templates that wait, and what people report
 *   npm run moderate list 2              the next hundred of each
 *   npm run moderate show ID             one of them, with all that is known of it
 *   npm run moderate approve ID [ID …]   everybody sees these templates; reports of them are closed
 *   npm run moderate reject ID [ID …]    only their authors do; of a person, the name, line and photo go
 *   npm run moderate close ID [ID …]     these reports are dealt with
 */
import { address, askAsOperator, stop } from "./askAsOperator.mjs";

const [action = "list", ...ids] = process.argv.slice(2);
const ask = (order) => askAsOperator("/api/moderate", order);

if (action === "list") {
	const page = Number(ids[0] ?? 1);
	const { templates, reports, waiting } = await ask({ action, page });
	for (const template of templates) tellTemplate(template);
	for (const report of reports) tellReport(report);
	console.log(
		`Templates that wait: ${waiting.templates}, reports: ${waiting.reports}`,
	);
	if (Math.max(waiting.templates, waiting.reports) > 100 * page)
		console.log(`There are more: npm run moderate list ${page + 1}`);
} else if (
	["show", "approve", "reject", "close"].includes(action) &&
	ids.length
)
	for (const id of ids) {
		const found = await ask({ action, id });
		if (!found) console.log(`${id} is closed`);
		else if (found.facts) tellTemplate(found);
		else if (found.appVersion) tellReport(found);
		else tellPerson(found);
	}
else
	stop(
		"npm run moderate [list [PAGE] | show ID | approve ID … | reject ID … | close ID …]",
	);

function tellTemplate(template) {
	const { id, name, description, owner, status, facts, createdAt } = template;
	const { look, film, files = {}, madeOf, madeOfOwner } = template;
	const places = facts.slotCountVideo + facts.slotCountImageOverlay;
	console.log(`${id}  ${status}  ${createdAt}  by ${owner}`);
	console.log(
		`  ${printable(name)}${description && `: ${printable(description)}`}`,
	);
	console.log(`  ${facts.totalDurationSec.toFixed(1)} s, ${places} places`);
	// Their clips may be in it.
	if (madeOfOwner && madeOfOwner !== owner)
		console.log(`  Made of template ${madeOf} by ${madeOfOwner}`);
	const folder = `${address}/api/tpl/${id}`;
	console.log(`  Cover: ${folder}/thumbnail.png`);
	console.log(`  What its author shows of it: ${folder}/preview.mp4`);
	console.log(`  The film as people get it: ${look}`);
	for (const file of Object.keys(files))
		console.log(`    ${folder}/${printable(file)}`);
	for (const text of textsIn(film)) console.log(`    “${printable(text)}”`);
}

/** Whatever somebody has written in the film. */
function textsIn(part, key) {
	if (typeof part === "string") return /text/i.test(key) ? [part] : [];
	return Object.entries(part ?? {}).flatMap(([name, value]) =>
		textsIn(value, Number.isNaN(Number(name)) ? name : key),
	);
}

function tellReport(report) {
	const { id, owner, template, person, message, email } = report;
	const { imagePath, picture, voices } = report;
	const subject = template
		? `template ${template}`
		: person
			? `person ${person}`
			: imagePath
				? "something that a tool has made"
				: "feedback";
	console.log(`${id}  ${subject}  ${report.createdAt}  by ${owner}`);
	if (voices > 1) console.log(`  ${voices} say something about this`);
	if (picture) console.log(`  ${address}${picture}`);
	if (message) console.log(`  ${printable(message)}`);
	if (email) console.log(`  Answer to ${printable(email)}`);
	console.log(`  Version ${report.appVersion}`);
	for (const line of report.log?.split("\n") ?? [])
		console.log(`    ${printable(line)}`);
}

function tellPerson({ person, name, line, photoId }) {
	console.log(`${person}  ${printable(name)}: ${printable(line)}`);
	if (photoId) console.log(`  ${address}/api/people/${photoId}`);
}

/** What others have written must not steer the terminal. */
function printable(text) {
	return text.replace(/[\p{C}\p{Z}]+/gu, " ");
}
