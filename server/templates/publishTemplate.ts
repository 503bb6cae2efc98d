import { mkdtemp, readFile, rm, stat } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { sql } from "kysely";
import {
	longestTemplate,
	readTemplateProject,
	type TemplateProject,
} from "../../protocol/templates/templateProject.ts";
import {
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
	}: { tid: string; name: string; description: string },
): Promise<boolean> {
	return database.transaction().execute(async (step) => {
		if (!(await isNew(step, owner, tid))) return false;
		const { film, files } = await takeFiles(step, peoplesFiles, owner, tid);
		await step
			.insertInto("templates")
			.values({
				id: tid,
				owner,
				name,
				description,
				status: "private",
				facts: JSON.stringify(templateFacts(film)),
				film: JSON.stringify(film),
				files: JSON.stringify(files),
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
	await sql`select from "user" where id = ${owner} for no key update`.execute(
		step,
	);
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

/** Makes what was sent the template's own: its film, and where each of its files is stored. */
async function takeFiles(
	step: Database,
	peoplesFiles: PeoplesFiles,
	owner: string,
	tid: string,
) {
	const take = (file: string) =>
		peoplesFiles.take(step, owner, templateUploads(tid) + file, tid);
	const project = await take(projectName);
	if (!project) throw new CallError(404, "not-found", "Nothing was sent");
	const film = await readProject(peoplesFiles, project, tid);
	const files: Record<string, string> = {};
	for (const file of ownFilesOf(film, tid)) {
		const key = await take(file);
		if (!key) throw invalid(`${file} was not sent`);
		files[file] = key;
	}
	for (const file of [previewName, thumbnailName]) {
		const key = await take(file);
		if (key) files[file] = key;
	}
	const { bytes } = await step
		.selectFrom("files")
		.select(({ fn }) => fn.sum<string>("size").as("bytes"))
		.where("owner", "=", owner)
		.where("job", "=", tid)
		.executeTakeFirstOrThrow();
	if (Number(bytes) > largestTemplate) throw invalid("It is too large");
	return { film, files };
}

async function readProject(
	peoplesFiles: PeoplesFiles,
	key: string,
	tid: string,
): Promise<TemplateProject> {
	const folder = await mkdtemp(join(tmpdir(), "klipora-template-"));
	try {
		const path = await peoplesFiles.store.openIn(folder, key);
		// A film under this name would fill the memory.
		const { size } = await stat(path);
		if (size > 4 * longestTemplate) throw invalid("It is too long");
		const text = await readFile(path, "utf8");
		return readTemplateProject(JSON.parse(text), tid);
	} catch (error) {
		if (error instanceof CallError) throw error;
		throw invalid(String(error));
	} finally {
		await rm(folder, { recursive: true, force: true });
	}
}

const invalid = (why: string) =>
	new CallError(422, "invalidTemplate", `This is no template: ${why}`);
