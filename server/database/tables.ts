import type { ColumnType, Generated } from "kysely";
import type { JobRoute } from "../../protocol/jobs.ts";

/** What the server keeps besides the accounts, which have tables of their own. */
export interface Tables {
	jobs: {
		id: Generated<string>;
		/** The account that it is for. */
		owner: string;
		route: JobRoute;
		status: Generated<number>;
		progress: Generated<number>;
		changedAt: ColumnType<Date, never, Date>;
	};
}

/** Taken in order, each once. Add new ones at the end and leave the others as they are. */
export const tableSteps = [
	`create table jobs (
		id uuid primary key default gen_random_uuid(),
		owner text not null,
		route text not null,
		status integer not null default 0,
		progress real not null default 0,
		"changedAt" timestamptz not null default now()
	)`,
	"create index on jobs (owner)",
];
