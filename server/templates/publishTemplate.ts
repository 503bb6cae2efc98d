import { sql } from "kysely";
import {
	longestTemplate,
	readTemplateProject,
	type TemplateProject,
} from "../../protocol/templates/templateProject.ts";
import {
	isSoundOfClip,
	ownFilesOf,
	previewName,
	projectName,
	templateFacts,
	templateUploads,
	thumbnailName,
} from "../../protocol/templates/templates.ts";
import { CallError } from "../calls/callError.ts";
import type { Database } from "../database/database.ts";
import type { PeoplesFiles } from "../files/peoplesFiles.ts";
import { isShipped } from "./isShipped.ts";

/** So many of an account's templates are kept; nobody gives more that are good. */
export const mostTemplates = 500;

/** All of its files, in bytes: whoever uses it has them on their phone. */
const largestTemplate = 500 * 2 ** 20;

/**
 * Takes over the files that its author has sent, for them alone; whoever asks twice gives one
 * template. Tells whether it is new.
 */
export async function publishTemplate(
	database: Database,
	peoplesFiles: PeoplesFiles,
	owner: string,
	{
		tid,
		name,
		description,
		made_of,
	}: { tid: string; name: string; description: string; made_of?: string },
): Promise<boolean> {
	if (!(await isNew(database, owner, tid))) return false;
	// Nobody else waits while it is looked into.
	const { film, files } = await findFiles(peoplesFiles, owner, tid);
	return database.transaction().execute(async (step) => {
		await sql`select from "user" where id = ${owner} for no key update`.execute(
			step,
		);
		if (!(await isNew(step, owner, tid))) return false;
		const folder = templateUploads(tid);
		const keys = Object.values(files);
		if (!(await peoplesFiles.takeAll(step, owner, folder, keys, tid)))
			throw invalid("Its files have changed meanwhile");
		const { [projectName]: _, ...shown } = files;
		await step
			.insertInto("templates")
			.values({
				id: tid,
				owner,
				name,
				description,
				status: "private",
				madeOf: made_of,
				facts: JSON.stringify(templateFacts(film)),
				film: JSON.stringify(film),
				files: JSON.stringify(shown),
			})
			.execute();
		return true;
	});
}

/** Whether somebody gives this template for the first time; fails when they may not. */
async function isNew(
	step: Database,
	owner: string,
	tid: string,
): Promise<boolean> {
	const known = await step
		.selectFrom("templates")
		.select("owner")
		.where("id", "=", tid)
		.executeTakeFirst();
	if (known?.owner === owner) return false;
	// Whether others have such a template is not told.
	if (known || isShipped(tid))
		throw new CallError(404, "not-found", "Choose another id");
	const { count } = await step
		.selectFrom("templates")
		.select(({ fn }) => fn.countAll<string>().as("count"))
		.where("owner", "=", owner)
		.executeTakeFirstOrThrow();
	if (Number(count) >= mostTemplates)
		throw new CallError(429, "too-many-templates", "Delete some first");
	return true;
}

/** What was sent of it: its film, and where each of its files is stored. */
async function findFiles(
	peoplesFiles: PeoplesFiles,
	owner: string,
	tid: string,
): Promise<{ film: TemplateProject; files: Record<string, string> }> {
	const folder = templateUploads(tid);
	const list = await peoplesFiles.list(owner, folder.slice(0, -1));
	const sent = new Map(
		list.map((file) => [file.path.slice(folder.length), file]),
	);
	const project = sent.get(projectName);
	if (!project) throw new CallError(404, "not-found", "Nothing was sent");
	// A film under this name would fill the memory.
	if (project.size > 4 * longestTemplate) throw invalid("It is too long");
	const text = await peoplesFiles.store.read(project.key, project.size);
	const film = readProject(text.toString(), tid);
	const needed = [projectName, ...ownFilesOf(film, tid)];
	const missing = needed.find((name) => !sent.has(name));
	if (missing) throw invalid(`${missing} was not sent`);
	const names = new Set([...needed, previewName, thumbnailName]);
	const own = [...sent].filter(
		([name]) => names.has(name) || isSoundOfClip(name),
	);
	const bytes = own.reduce((sum, [, { size }]) => sum + size, 0);
	if (bytes > largestTemplate) throw invalid("It is too large");
	return {
		film,
		files: Object.fromEntries(own.map(([name, { key }]) => [name, key])),
	};
}

function readProject(text: string, tid: string): TemplateProject {
	try {
		return readTemplateProject(JSON.parse(text), tid);
	} catch (error) {
		throw invalid(String(error).slice(0, 500));
	}
}

const invalid = (why: string) =>
	new CallError(422, "invalidTemplate", `This is no template: ${why}`);
