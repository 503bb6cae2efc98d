import { type RawBuilder, sql } from "kysely";
import type { NoticeTarget } from "../../protocol/notices.ts";
import type { Database } from "../database/database.ts";

/** What people hear of while the app is closed. */
export type Notice =
	| { kind: "jobDone" | "jobFailed"; job: string }
	| { kind: "friend"; credits: number }
	| { kind: "approved" | "rejected"; template: string };

/** What the phone opens when it is tapped. */
export function targetOf(notice: Notice): NoticeTarget {
	switch (notice.kind) {
		case "jobDone":
		case "jobFailed":
			return `job.${notice.job}`;
		case "friend":
			return "friends";
		case "approved":
		case "rejected":
			return `template.${notice.template}`;
	}
}

export const noticeChannel = "notices";

const newNotice: RawBuilder<unknown> = sql`pg_notify(${noticeChannel}, '')`;

/**
 * Tells somebody on each of their phones that wants to know, once the step is kept. Phones
 * that are signed out are silent.
 */
export async function tell(
	step: Database,
	person: string,
	notice: Notice,
): Promise<void> {
	await step
		.insertInto("pushMessages")
		.columns(["phone", "notice"])
		.expression((from) =>
			from
				.selectFrom("pushPhones")
				.innerJoin("session", "session.id", "pushPhones.session")
				.select([
					"endpoint",
					sql<string>`${JSON.stringify(notice)}::jsonb`.as("notice"),
				])
				.where("owner", "=", person)
				.where("expiresAt", ">", sql<Date>`now()`),
		)
		.returning(newNotice.as("told"))
		.execute();
}
