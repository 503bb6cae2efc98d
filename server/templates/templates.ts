/*
 * Takes in templates, shows them and keeps people's likes and saves. publishTemplate stores a new
 * one as private; unless it is to stay so, its sounds are checked and it becomes pending, and
 * others find it in the feed once its status is approved. The check can take long, so a random
 * submission id in the row tells afterwards whether that attempt still counts. Only the tries of
 * the current minute are held in memory, emptied by a timer that close stops.
 */
import { randomUUID } from "node:crypto";
import type { IncomingMessage, ServerResponse } from "node:http";
import { sql } from "kysely";
import type { TemplateProject } from "../../protocol/templates/templateProject.ts";
import {
	isSoundOfClip,
	templateFolder,
} from "../../protocol/templates/templates.ts";
import { guestsShares } from "../../protocol/uploads.ts";
import type { Caller } from "../accounts/accounts.ts";
import { CallError } from "../calls/callError.ts";
import type { Database } from "../database/database.ts";
import type { PeoplesFiles } from "../files/peoplesFiles.ts";
import { isLookKey } from "../operator/isOperator.ts";
import type { Room } from "../rooms.ts";
import type { Settings } from "../settings.ts";
import { uuid } from "../uuid.ts";
import { isShipped } from "./isShipped.ts";
import { mostTemplates, publishTemplate } from "./publishTemplate.ts";
import { SoundChecks } from "./soundChecks.ts";
import { feedPage, summaries, summaryOf } from "./templateLists.ts";

/**
 * Holds for likes and saves separately, since the count is taken in one table.
 */
const mostMarks = 5000;
/** To look into a template takes a while, in which all others wait: so often a minute for one account. */
const mostTries = 60;
const address = "/api/tpl/";
/**
 * What follows the address must be an id, a slash and a name; a query string makes it no match and
 * thus a 404.
 */
const filePath = new RegExp(String.raw`^(${uuid})/([\w./-]+)$`);

/** Films that people give to others, who fill them with their own pictures. */
export class Templates implements Room {
	/** How often each account has tried to give one, this minute. */
	readonly #tries = new Map<string, number>();
	/**
	 * Emptying the map starts a new minute for all accounts at once. unref lets the process end
	 * although the timer runs.
	 */
	readonly #timer = setInterval(() => this.#tries.clear(), 60_000).unref();

	constructor(
		private readonly database: Database,
		private readonly files: PeoplesFiles,
		private readonly settings: Pick<Settings, "music" | "secret">,
	) {}

	async config() {
		return { checks_music: this.settings.music !== undefined };
	}

	readonly answers = {
		template_publish: async (template, caller, gone) => {
			if (caller.isGuest)
				throw new CallError(403, "permission-denied", "Sign in first");
			this.#countTry(caller.id);
			const isNew = await publishTemplate(
				this.database,
				this.files,
				caller.id,
				template,
			);
			// Marks this attempt. A later one overwrites it, and giving the template as private
			// sets null, so an older attempt that is still checking can then neither raise the
			// status nor delete the row.
			const submission = template.is_private ? null : randomUUID();
			// Takes only a private row: one that is pending, approved or rejected is not found,
			// and the call answers {} without changing it. film and files are those stored first,
			// not what was sent again.
			const found = await this.database
				.updateTable("templates")
				.set({ submission })
				.where("id", "=", template.tid)
				.where("owner", "=", caller.id)
				.where("status", "=", "private")
				.returning(["film", "files"])
				.executeTakeFirst();
			if (!found || !submission) return {};
			try {
				await this.#checkMusic(template.tid, caller.id, found, gone);
				await this.database
					.updateTable("templates")
					.set({ status: "pending" })
					.where("submission", "=", submission)
					.execute();
			} catch (error) {
				// Its author only wanted it to be seen, unless they think otherwise by now.
				if (isNew) await this.#delete(template.tid, caller.id, submission);
				throw error;
			}
			return {};
		},
		template_delete: async ({ tid }, { id }) => {
			await this.#delete(tid, id);
			return {};
		},
		template_read: async ({ tid, key }, caller) => {
			// The right key opens a template that waits, but not one that is private or rejected.
			const isLook = isLookKey(this.settings.secret, tid, key);
			const found = await summaries(this.database, caller)
				.select("film")
				.where("templates.id", "=", tid)
				.where(({ eb, or }) =>
					or([
						eb("status", "=", "approved"),
						eb("templates.owner", "=", caller.id),
						...(isLook ? [eb("status", "=", "pending")] : []),
					]),
				)
				.executeTakeFirst();
			if (!found) return { template: null };
			return { template: { ...summaryOf(found), snapshot: found.film } };
		},
		template_feed: ({ sort, after }, caller) =>
			feedPage(this.database, caller, sort, after),
		template_mine: async ({ list }, caller) => {
			const all = summaries(this.database, caller).limit(mostTemplates);
			if (list === "given") {
				const templates = await all
					.where("templates.owner", "=", caller.id)
					.orderBy("templates.createdAt", "desc")
					.execute();
				return {
					templates: templates.map(summaryOf),
					ids: templates.map(({ id }) => id),
				};
			}
			const marks = await this.database
				.selectFrom(list === "liked" ? "templateLikes" : "templateSaves")
				.select("template")
				.where("owner", "=", caller.id)
				.orderBy("since", "desc")
				.limit(mostTemplates)
				.execute();
			// ids has the latest mark first and may hold templates that are not approved or are in
			// no table; templates has just the approved rows.
			const ids = marks.map(({ template }) => template);
			const templates = await all
				.where("status", "=", "approved")
				.where("templates.id", "=", sql<string>`any(${ids}::uuid[])`)
				.execute();
			return { templates: templates.map(summaryOf), ids };
		},
		template_marks: async ({ tids }, { id }) => {
			// Counted from the marks themselves, since shipped templates have no row of their own.
			// One without likes forms no group, hence the defaults 0 and false below.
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
		[address]: (request, response, findCaller) =>
			this.#sendFile(request, response, findCaller),
	} satisfies Room["addresses"];

	async close(): Promise<void> {
		clearInterval(this.#timer);
	}

	#countTry(owner: string): void {
		const tries = (this.#tries.get(owner) ?? 0) + 1;
		this.#tries.set(owner, tries);
		// The 60th try in a minute passes, the 61st fails. Tries that end in an error count, too.
		if (tries > mostTries)
			throw new CallError(429, "too-many-templates", "Wait a minute");
	}

	/**
	 * Copies the guest's marks to the account with their dates; the guest's rows are not removed
	 * here. Where both have marked a template, the account's row stays as it is.
	 */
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

	/**
	 * Deletes the row only if it is the owner's and, when a submission is given, still of that
	 * attempt. discard runs in the same transaction, so if it fails the row is back; clearAway
	 * waits for the commit.
	 */
	async #delete(
		tid: string,
		owner: string,
		submission?: string,
	): Promise<void> {
		await this.database.transaction().execute(async (step) => {
			const { numDeletedRows } = await step
				.deleteFrom("templates")
				.where("id", "=", tid)
				.where("owner", "=", owner)
				.$if(submission !== undefined, (found) =>
					found.where("submission", "=", submission as string),
				)
				.executeTakeFirst();
			if (numDeletedRows) await this.files.discard(step, [tid]);
		});
		this.files.clearAway();
	}

	/** All sounds that were sent are people's own: those of the app are only named. */
	async #checkMusic(
		tid: string,
		owner: string,
		{
			film: { audioClips },
			files,
		}: { film: TemplateProject; files: Record<string, string> },
		gone: AbortSignal,
	): Promise<void> {
		const folder = templateFolder(tid);
		// A path such as tpl/ID/assets/song.m4a becomes assets/song.m4a, the name used in files.
		// Music outside this folder falls away, so a template with nothing else passes even
		// without a service.
		const sounds = audioClips
			.map(({ slotInfo }) => slotInfo?.assetUrl ?? "")
			.filter((path) => path.startsWith(folder))
			.map((path) => path.slice(folder.length));
		const sent = [...sounds, ...Object.keys(files).filter(isSoundOfClip)];
		if (!sent.length) return;
		const { music } = this.settings;
		if (!music) throw new CallError(422, "onlyOwnMusic", "Nobody can check it");
		const checks = new SoundChecks(this.database, this.files.store, music);
		// One after another: a sound stored under two names is found answered the second time and
		// not asked again.
		for (const name of new Set(sent)) {
			const key = files[name] as string;
			// A CallError, such as the daily limit, reaches the caller as it is. Other failures
			// become 503 and are logged, unless the caller has gone.
			const title = await checks.songIn(key, owner, gone).catch((error) => {
				if (error instanceof CallError) throw error;
				if (!gone.aborted) console.error("Music can't be checked:", error);
				throw new CallError(503, "musicNotChecked", "Try again later");
			});
			// An empty title is still a recognized song; only undefined means none.
			if (title !== undefined)
				throw new CallError(422, "recognizedMusic", title);
		}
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
		const isTheirs = known?.owner === owner;
		// Authors may mark their own at any status; others need an approved or shipped one. Taking
		// a mark back skips this, so it works even after the template is gone.
		if (!isTheirs && known?.status !== "approved" && !isShipped(template))
			throw new CallError(404, "not-found", "There is no such template");
		const count = this.database
			.selectFrom(table)
			.select(({ fn }) => fn.countAll<string>().as("count"));
		// The second count sums the marks of all guests on the owner's network. Who is no guest
		// has no row in guests, so it is 0 and only the first limit applies.
		const [own, ofNetwork] = await Promise.all([
			count.where("owner", "=", owner).executeTakeFirstOrThrow(),
			count
				.where("owner", "in", (guests) =>
					guests
						.selectFrom("guests")
						.innerJoin("guests as others", "others.network", "guests.network")
						.select("others.id")
						.where("guests.id", "=", owner),
				)
				.executeTakeFirstOrThrow(),
		]);
		if (
			Number(own.count) >= mostMarks ||
			Number(ofNetwork.count) >= guestsShares * mostMarks
		)
			throw new CallError(429, "too-many-marks", "Take some back first");
		await this.database
			.insertInto(table)
			.values({ template, owner })
			.onConflict((conflict) => conflict.doNothing())
			.execute();
	}

	/**
	 * GET /api/tpl/ID/NAME, for whoever knows the id, as the operator does of those that wait. What is
	 * private or was rejected only its author gets.
	 */
	async #sendFile(
		request: IncomingMessage,
		response: ServerResponse,
		findCaller: () => Promise<Caller | undefined>,
	): Promise<void> {
		const [, tid, file] =
			filePath.exec(request.url?.slice(address.length) ?? "") ?? [];
		const found = tid
			? await this.database
					.selectFrom("templates")
					.select(["owner", "status"])
					.select(sql<string | null>`files ->> ${file}`.as("key"))
					.where("id", "=", tid)
					.executeTakeFirst()
			: undefined;
		// The caller is looked up only when the status does not decide, as for private or rejected
		// ones.
		const isSeen =
			/^(pending|approved)$/.test(found?.status ?? "") ||
			(found && found.owner === (await findCaller())?.id);
		// An unknown template, an unlisted file and a hidden one all get the same 404. The
		// redirect may be reused for an hour, but not by shared caches.
		if (!found?.key || !isSeen) response.writeHead(404).end();
		else
			response
				.writeHead(302, {
					location: await this.files.store.addressOf(found.key),
					"cache-control": "private, max-age=3600",
				})
				.end();
	}
}
