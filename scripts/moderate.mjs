/*
 * Decides what everybody sees, while the server runs on this machine:
 *
 *   npm run moderate                     templates that wait, and what people report, the oldest first
 *   npm run moderate show ID             one of them, with all that is known of it
 *   npm run moderate approve ID [ID …]   everybody sees these templates; reports of them are closed
 *   npm run moderate reject ID [ID …]    only their authors do; of a person, the name, line and photo go
 *   npm run moderate close ID [ID …]     these reports are dealt with
 */
import { askAsOperator, server, stop } from "./askAsOperator.mjs";

const [action = "list", ...ids] = process.argv.slice(2);
const ask = (order) => askAsOperator("/api/moderate", order);

if (action === "list") {
	const { templates, reports } = await ask({ action });
	for (const template of templates) tellTemplate(template);
	for (const report of reports) tellReport(report);
	console.log(`${templates.length} templates wait, ${reports.length} reports`);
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
		"npm run moderate [list | show ID | approve ID … | reject ID … | close ID …]",
	);

function tellTemplate(template) {
	const { id, name, description, owner, status, facts, createdAt } = template;
	const places = facts.slotCountVideo + facts.slotCountImageOverlay;
	console.log(`${id}  ${status}  ${createdAt}  by ${owner}`);
	console.log(
		`  ${printable(name)}${description && `: ${printable(description)}`}`,
	);
	console.log(`  ${facts.totalDurationSec.toFixed(1)} s, ${places} places`);
	console.log(`  ${server}/api/tpl/${id}/preview.mp4`);
}

function tellReport(report) {
	const { id, owner, imagePath, template, person, message, email } = report;
	const subject = template
		? `template ${template}`
		: person
			? `person ${person}`
			: imagePath
				? `creation ${printable(imagePath)}`
				: "feedback";
	console.log(`${id}  ${subject}  ${report.createdAt}  by ${owner}`);
	if (message) console.log(`  ${printable(message)}`);
	if (email) console.log(`  Answer to ${printable(email)}`);
	console.log(`  Version ${report.appVersion}`);
	for (const line of report.log?.split("\n") ?? [])
		console.log(`    ${printable(line)}`);
}

function tellPerson({ person, name, line, photoId }) {
	console.log(`${person}  ${printable(name)}: ${printable(line)}`);
	if (photoId) console.log(`  ${server}/api/people/${photoId}`);
}

/** What others have written must not steer the terminal. */
function printable(text) {
	return text.replace(/[\p{C}\p{Z}]+/gu, " ");
}
