/*
 * Stores what people report and tells the operator by mail, as far as the daily limits allow. Each
 * answer ends in `#keep`, which counts, refuses or inserts, and then starts the mail without
 * waiting for it. Reports about a template or a person first look up its name, which shows that it
 * can be reported and gives the mail its heading. The counts come from the table itself, so they
 * outlast a restart.
 */
import { randomUUID } from "node:crypto";
import { type Insertable, sql } from "kysely";
import type { Caller } from "../accounts/accounts.ts";
import { CallError } from "../calls/callError.ts";
import type { Database } from "../database/database.ts";
import type { Tables } from "../database/tables.ts";
import type { SendMail } from "../mail/sendMail.ts";
import type { Room } from "../rooms.ts";
import type { Settings } from "../settings.ts";

/** So many a day from one network or account. */
const mostReports = 50;
/** Mails about so many of them, and of all. */
const mostOwnMails = 10;
const mostMails = 200;

/**
 * Owner and network are left out because `#keep` takes them from the caller, not from what was
 * sent.
 */
type Report = Omit<Insertable<Tables["reports"]>, "owner" | "network">;

/** What people tell the operator: of the app, of what it has made, and of each other. */
export class Reports implements Room {
	constructor(
		private readonly database: Database,
		private readonly settings: Pick<Settings, "operatorMail">,
		private readonly sendMail: SendMail,
	) {}

	readonly answers = {
		report_create: ({ image_path, picture, app_version }, caller) =>
			this.#keep(caller, {
				imagePath: image_path,
				picture,
				appVersion: app_version,
			}),
		template_report: async ({ tid, message, app_version }, caller) => {
			// A template that isn't approved gets the same 404 as one that doesn't exist.
			const { name } = await this.database
				.selectFrom("templates")
				.select("name")
				.where("id", "=", tid)
				.where("status", "=", "approved")
				.executeTakeFirstOrThrow(nothingThere);
			const report = { template: tid, message, appVersion: app_version };
			return this.#keep(caller, report, `The template "${name}"`);
		},
		people_report: async ({ uid, message, app_version }, caller) => {
			// Whoever has never told anything of themselves may still have given templates.
			const { name } = await this.database
				.selectFrom("user")
				.leftJoin("people", "people.owner", "user.id")
				.select("people.name")
				.where("user.id", "=", uid)
				.where("isAnonymous", "is not", true)
				.executeTakeFirstOrThrow(nothingThere);
			const report = { person: uid, message, appVersion: app_version };
			// Without a row in `people` the left join gives null, and the name in the heading
			// stays empty.
			return this.#keep(caller, report, `The profile of "${name ?? ""}"`);
		},
		// The app's own request id becomes the id of the row, so feedback sent twice is kept and
		// mailed once.
		feedback_create: (
			{ request_id, message, email, log, app_version },
			caller,
		) =>
			this.#keep(caller, {
				id: request_id,
				message,
				email,
				log,
				appVersion: app_version,
			}),
	} satisfies Room["answers"];

	/**
	 * Reports of a guest move to the account, and from then on count towards its limit.
	 */
	async joined(guest: string, account: string): Promise<void> {
		await this.database
			.updateTable("reports")
			.set({ owner: account })
			.where("owner", "=", guest)
			.execute();
	}

	async #keep({ id: owner, network }: Caller, report: Report, subject = "") {
		// One query counts both over the last 24 hours, not since midnight. A row that matches by
		// owner and by network counts once.
		const today = await this.database
			.selectFrom("reports")
			.select([
				sql<number>`count(*)::integer`.as("all"),
				sql<number>`(count(*) filter (
					where owner = ${owner} or network = ${network}
				))::integer`.as("own"),
			])
			.where("createdAt", ">", sql<Date>`now() - interval '1 day'`)
			.executeTakeFirstOrThrow();
		// Counted before the insert: the fiftieth report finds 49 and is kept, the next finds 50
		// and is refused.
		if (today.own >= mostReports)
			throw new CallError(429, "too-many-reports", "Tell us more tomorrow");
		const id = report.id ?? randomUUID();
		// Zero rows when the id is known already. The caller gets the same empty answer then, but
		// no second mail goes out.
		const { numInsertedOrUpdatedRows: isNew } = await this.database
			.insertInto("reports")
			.values({ ...report, id, owner, network })
			.onConflict((known) => known.doNothing())
			.executeTakeFirstOrThrow();
		// The tenth report of a sender finds 9 and is mailed; the eleventh is only kept.
		if (isNew && today.own < mostOwnMails && today.all < mostMails)
			// It is kept, whether the mail goes or not.
			this.#mail(id, report, subject).catch((error) =>
				console.error("The operator gets no mail about a report", error),
			);
		return {};
	}

	async #mail(id: string, report: Report, subject: string): Promise<void> {
		const { operatorMail } = this.settings;
		if (!operatorMail) return;
		const { message, imagePath, email, log, appVersion } = report;
		// The condition reads as `(subject || imagePath) ? … : …`. Parts that are absent drop out
		// of the text, so no empty paragraphs stay.
		await this.sendMail({
			to: operatorMail,
			subject: subject || imagePath ? "Somebody reports something" : "Feedback",
			text: [
				subject || (imagePath && "Something that a tool has made"),
				message,
				email && `Answer to: ${email}`,
				`Version ${appVersion}\nnpm run moderate show ${id}`,
				log,
			]
				.filter(Boolean)
				.join("\n\n"),
		});
	}
}

const nothingThere = () =>
	new CallError(404, "not-found", "There is nothing of that kind");
