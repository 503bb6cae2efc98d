import { mkdtemp, readFile, rm } from "node:fs/promises";
import type { IncomingMessage, ServerResponse } from "node:http";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { type Selectable, sql } from "kysely";
import { z } from "zod";
import {
	longestTemplate,
	readTemplateProject,
	type TemplateProject,
} from "../../protocol/templates/templateProject.ts";
import {
	ownFilesOf,
	previewName,
	projectName,
	type TemplateFacts,
	type TemplateSort,
	type TemplateStatus,
	type TemplateSummary,
	templateFacts,
	templateFolder,
	templatesPerPage,
	templateUploads,
	thumbnailName,
} from "../../protocol/templates/templates.ts";
import type { Caller } from "../accounts/accounts.ts";
import { CallError } from "../calls/callError.ts";
import type { Database } from "../database/database.ts";
import type { Tables } from "../database/tables.ts";
import type { PeoplesFiles } from "../files/peoplesFiles.ts";
import type { Room } from "../rooms.ts";

/** So many of an account's templates are kept; nobody gives more that are good. */
const mostTemplates = 500;
const mostMarks = 5000;
const address = "/api/tpl/";

/** Films that people give to others, who fill them with their own pictures. */
export class Templates implements Room {
	constructor(
		private readonly database: Database,
		private readonly files: PeoplesFiles,
	) {}

	readonly answers = {
		template_publish: async (template, caller) => {
			if (caller.isGuest)
				throw new CallError(403, "permission-denied", "Sign in first");
			await this.#publish(caller.id, template);
			return {};
		},
		template_delete: async ({ tid }, { id }) => {
			await this.database.transaction().execute(async (step) => {
				const { numDeletedRows } = await step
					.deleteFrom("templates")
					.where("id", "=", tid)
					.where("owner", "=", id)
					.executeTakeFirst();
				if (numDeletedRows) await this.files.discard(step, [tid]);
			});
			this.files.clearAway();
			return {};
		},
		template_read: async ({ tid }, caller) => {
			const found = await this.#summaries(caller)
				.select("film")
				.where("templates.id", "=", tid)
				.where(({ eb, or }) =>
					or([
						eb("status", "=", "approved"),
						eb("templates.owner", "=", caller.id),
					]),
				)
				.executeTakeFirst();
			if (!found) return { template: null };
			return { template: { ...summaryOf(found), snapshot: found.film } };
		},
		template_feed: ({ sort, after }, caller) => this.#feed(caller, sort, after),
		template_mine: async ({ list }, caller) => {
			const all = this.#summaries(caller);
			const found =
				list === "given"
					? all
							.where("templates.owner", "=", caller.id)
							.orderBy("templates.createdAt", "desc")
					: all
							.where("status", "=", "approved")
							.where(
								list === "liked" ? "liked.owner" : "saved.owner",
								"is not",
								null,
							)
							.orderBy(
								list === "liked" ? "liked.since" : "saved.since",
								"desc",
							);
			const templates = await found.limit(mostTemplates).execute();
			return { templates: templates.map(summaryOf) };
		},
		template_marks: async ({ tids }, { id }) => {
			const found = await this.database
				.selectFrom("templateLikes")
				.select(({ fn }) => [
					"template",
					fn.countAll<string>().as("count"),
					sql<boolean>`bool_or(owner = ${id})`.as("isLiked"),
				])
				.where("template", "in", tids)
				.groupBy("template")
				.execute();
			const saved = await this.database
				.selectFrom("templateSaves")
				.select("template")
				.where("template", "in", tids)
				.where("owner", "=", id)
				.execute();
			return {
				marks: tids.map((tid) => {
					const likes = found.find(({ template }) => template === tid);
					return {
						id: tid,
						likeCount: Number(likes?.count ?? 0),
						isLikedByMe: likes?.isLiked ?? false,
						isSavedByMe: saved.some(({ template }) => template === tid),
					};
				}),
			};
		},
		template_like: async ({ tid, liked }, { id }) => {
			await this.#mark("templateLikes", tid, id, liked);
			const { count } = await this.database
				.selectFrom("templateLikes")
				.select(({ fn }) => fn.countAll<string>().as("count"))
				.where("template", "=", tid)
				.executeTakeFirstOrThrow();
			return { likeCount: Number(count) };
		},
		template_save: async ({ tid, saved }, { id }) => {
			await this.#mark("templateSaves", tid, id, saved);
			return {};
		},
	} satisfies Room["answers"];

	readonly addresses = {
		[address]: (request: IncomingMessage, response: ServerResponse) =>
			this.#sendFile(request, response),
	};

	async joined(guest: string, account: string): Promise<void> {
		for (const table of ["templateLikes", "templateSaves"] as const) {
			const marks = this.database
				.selectFrom(table)
				.select(["template", sql.lit(account).as("owner"), "since"])
				.where("owner", "=", guest);
			await this.database
				.insertInto(table)
				.columns(["template", "owner", "since"])
				.expression(marks)
				.onConflict((conflict) => conflict.doNothing())
				.execute();
		}
	}

	/** Takes over the files that its author has sent; whoever asks twice gives one template. */
	async #publish(
		owner: string,
		{
			tid,
			name,
			description,
			is_private,
		}: { tid: string; name: string; description: string; is_private: boolean },
	): Promise<void> {
		const sent = templateUploads(tid);
		await this.database.transaction().execute(async (step) => {
			await sql`select from "user" where id = ${owner} for no key update`.execute(
				step,
			);
			const known = await step
				.selectFrom("templates")
				.select("owner")
				.where("id", "=", tid)
				.executeTakeFirst();
			if (known?.owner === owner) return;
			// Whether others have such a template is not told.
			if (known) throw new CallError(404, "not-found", "Choose another id");
			const { count } = await step
				.selectFrom("templates")
				.select(({ fn }) => fn.countAll<string>().as("count"))
				.where("owner", "=", owner)
				.executeTakeFirstOrThrow();
			if (Number(count) >= mostTemplates)
				throw new CallError(429, "too-many-templates", "Delete some first");
			const take = (file: string) =>
				this.files.take(step, owner, sent + file, tid);
			const project = await take(projectName);
			if (!project) throw new CallError(404, "not-found", "Nothing was sent");
			const film = await this.#readProject(project, tid);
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
			await step
				.insertInto("templates")
				.values({
					id: tid,
					owner,
					name,
					description,
					status: is_private ? "private" : "pending",
					facts: JSON.stringify(templateFacts(film)),
					film: JSON.stringify(film),
					files: JSON.stringify(files),
				})
				.execute();
		});
	}

	async #readProject(key: string, tid: string): Promise<TemplateProject> {
		const folder = await mkdtemp(join(tmpdir(), "klipora-template-"));
		try {
			const path = await this.files.store.openIn(folder, key);
			const text = await readFile(path, "utf8");
			if (text.length > longestTemplate) throw invalid("It is too long");
			return readTemplateProject(JSON.parse(text), tid);
		} catch (error) {
			if (error instanceof CallError) throw error;
			throw invalid(String(error));
		} finally {
			await rm(folder, { recursive: true, force: true });
		}
	}

	async #feed(
		caller: Caller,
		sort: TemplateSort,
		after: string | null,
	): Promise<{ templates: TemplateSummary[]; next: string | null }> {
		const place = after === null ? undefined : placeOf(after);
		let page = this.#summaries(caller)
			.select(["likes", sql<string>`templates."createdAt"::text`.as("at")])
			.where("status", "=", "approved");
		if (sort === "mostLiked") {
			page = page.orderBy("likes", "desc");
			if (place)
				page = page.where(
					sql<boolean>`(likes, templates."createdAt", templates.id) <
						(${place.likes}::integer, ${place.at}::timestamptz, ${place.id}::uuid)`,
				);
		} else if (place)
			page = page.where(
				sql<boolean>`(templates."createdAt", templates.id) <
					(${place.at}::timestamptz, ${place.id}::uuid)`,
			);
		const found = await page
			.orderBy("templates.createdAt", "desc")
			.orderBy("templates.id", "desc")
			.limit(templatesPerPage)
			.execute();
		const last = found.at(-1);
		return {
			templates: found.map(summaryOf),
			next:
				last && found.length === templatesPerPage
					? JSON.stringify([last.likes, last.at, last.id])
					: null,
		};
	}

	#summaries({ id }: Caller) {
		return this.database
			.selectFrom("templates")
			.leftJoin("templateLikes as liked", (join) =>
				join
					.onRef("liked.template", "=", "templates.id")
					.on("liked.owner", "=", id),
			)
			.leftJoin("templateSaves as saved", (join) =>
				join
					.onRef("saved.template", "=", "templates.id")
					.on("saved.owner", "=", id),
			)
			.select([
				"templates.id",
				"templates.owner",
				"name",
				"description",
				"status",
				"facts",
				"likes",
				sql<string[]>`array(select jsonb_object_keys(files))`.as("fileNames"),
				sql<boolean>`liked.owner is not null`.as("isLiked"),
				sql<boolean>`saved.owner is not null`.as("isSaved"),
			]);
	}

	async #mark(
		table: "templateLikes" | "templateSaves",
		template: string,
		owner: string,
		isOn: boolean,
	): Promise<void> {
		if (!isOn) {
			await this.database
				.deleteFrom(table)
				.where("template", "=", template)
				.where("owner", "=", owner)
				.execute();
			return;
		}
		const known = await this.database
			.selectFrom("templates")
			.select(["owner", "status"])
			.where("id", "=", template)
			.executeTakeFirst();
		if (known && known.owner !== owner && known.status !== "approved")
			throw new CallError(404, "not-found", "There is no such template");
		const { count } = await this.database
			.selectFrom(table)
			.select(({ fn }) => fn.countAll<string>().as("count"))
			.where("owner", "=", owner)
			.executeTakeFirstOrThrow();
		if (Number(count) >= mostMarks)
			throw new CallError(429, "too-many-marks", "Take some back first");
		await this.database
			.insertInto(table)
			.values({ template, owner })
			.onConflict((conflict) => conflict.doNothing())
			.execute();
	}

	/** GET /api/tpl/ID/NAME, for whoever knows the id. */
	async #sendFile(
		request: IncomingMessage,
		response: ServerResponse,
	): Promise<void> {
		const [, tid, file] =
			/^([\da-f-]{36})\/([\w./-]+)$/.exec(
				request.url?.slice(address.length) ?? "",
			) ?? [];
		const found = tid
			? await this.database
					.selectFrom("templates")
					.select(sql<string | null>`files ->> ${file}`.as("key"))
					.where("id", "=", tid)
					.executeTakeFirst()
			: undefined;
		if (!found?.key) response.writeHead(404).end();
		else
			response
				.writeHead(302, {
					location: await this.files.store.addressOf(found.key),
					"cache-control": "private, max-age=3600",
				})
				.end();
	}
}

const invalid = (why: string) =>
	new CallError(422, "invalidTemplate", `This is no template: ${why}`);

/** Where a page ended; fails for what no page has told. */
function placeOf(text: string) {
	const told = z
		.tuple([z.int(), z.string().regex(/^[\d :.+-]+$/), z.uuid()])
		.safeParse(parsed(text));
	if (!told.success)
		throw new CallError(422, "invalid-argument", "There is no such place");
	const [likes, at, id] = told.data;
	return { likes, at, id };
}

function parsed(text: string): unknown {
	try {
		return JSON.parse(text);
	} catch {
		return undefined;
	}
}

interface Found
	extends Pick<Selectable<Tables["templates"]>, "id" | "owner" | "name"> {
	description: string;
	status: TemplateStatus;
	facts: TemplateFacts;
	likes: number;
	fileNames: string[];
	isLiked: boolean;
	isSaved: boolean;
}

function summaryOf(found: Found): TemplateSummary {
	const pathOf = (file: string) =>
		found.fileNames.includes(file) ? templateFolder(found.id) + file : null;
	return {
		...found.facts,
		id: found.id,
		name: found.name,
		description: found.description,
		authorUserId: found.owner,
		likeCount: found.likes,
		previewR2Url: pathOf(previewName),
		thumbnailR2Url: pathOf(thumbnailName),
		status: found.status,
		isLikedByMe: found.isLiked,
		isSavedByMe: found.isSaved,
	};
}
