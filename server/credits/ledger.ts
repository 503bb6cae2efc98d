import { sql } from "kysely";
import {
	type CreditChange,
	type CreditKind,
	type CreditReason,
	creditKinds,
} from "../../protocol/credits.ts";
import type { Database } from "../database/database.ts";
import { tellChange } from "../documents/liveDocuments.ts";

type Amounts = Record<CreditKind, number>;

/** What a change of a balance is for. However often it is booked, it counts once. */
export interface Entry {
	owner: string;
	reason: CreditReason;
	/** Tells it from all others of this reason. */
	request: string;
	/** What it was spent on, or what brought it. */
	subject: string | null;
}

export const creditsPath = (owner: string) => `userCredit/${owner}`;

/** From here to the end of the step nobody else changes what these accounts have. */
export async function holdAccounts(
	step: Database,
	...owners: string[]
): Promise<void> {
	// In one order, or two who wait for each other would wait for ever.
	await sql`
		select from "user" where id = any(${owners}) order by id for no key update
	`.execute(step);
}

/** The sum of all lines. What was taken back after it was spent is missing from the other kinds. */
export async function balanceOf(
	step: Database,
	owner: string,
): Promise<Amounts> {
	const sums = await sumsOf(step, owner);
	let debt = 0;
	for (const kind of creditKinds) debt += Math.max(0, -sums[kind]);
	for (const kind of creditKinds) {
		const left = Math.max(0, sums[kind]);
		sums[kind] = Math.max(0, left - debt);
		debt -= left - sums[kind];
	}
	return sums;
}

const mostChanges = 50;

/** What has changed a balance lately, the newest first. */
export async function lastChanges(
	step: Database,
	owner: string,
): Promise<CreditChange[]> {
	const sumOf = (part: "least" | "greatest") =>
		sql<number>`sum(${sql.raw(part)}(amount, 0))::integer`;
	const changes = await step
		.selectFrom("creditLines")
		.select(["reason", sumOf("least").as("taken")])
		.select(({ fn }) => [
			sumOf("greatest").as("brought"),
			fn.min("subject").as("subject"),
			fn.min("bookedAt").as("at"),
		])
		.where("owner", "=", owner)
		.where("amount", "<>", 0)
		.groupBy(["reason", "request"])
		.orderBy(({ fn }) => fn.min("id"), "desc")
		.limit(mostChanges)
		.execute();
	return changes.map(({ reason, subject, taken, brought, at }) => {
		const isSpent = reason === "job" || reason === "tool";
		return {
			reason,
			subject,
			amount: isSpent ? taken : brought + taken,
			back: isSpent ? brought : 0,
			at: new Date(at).toISOString(),
		};
	});
}

/**
 * Sees to it that this has brought so much in all: whoever hears twice of a payment books
 * it once, and one that was paid back has brought nothing.
 */
export async function bring(
	step: Database,
	entry: Entry,
	kind: CreditKind,
	amount: number,
): Promise<void> {
	await holdAccounts(step, entry.owner);
	const { [kind]: brought } = await sumsOf(step, entry.owner, entry);
	await write(step, entry, { [kind]: amount - brought });
}

/** Takes the price, once; false when there is not enough. */
export async function take(
	step: Database,
	entry: Entry,
	price: number,
): Promise<boolean> {
	await holdAccounts(step, entry.owner);
	if (await isBooked(step, entry)) return true;
	const balance = await balanceOf(step, entry.owner);
	let due = price;
	const taken: Partial<Amounts> = {};
	for (const kind of creditKinds) {
		const part = Math.min(due, balance[kind]);
		taken[kind] = -part;
		due -= part;
	}
	if (due > 0) return false;
	await write(step, entry, taken);
	return true;
}

/** What it took comes back, once; false when it has not taken anything. */
export async function giveBack(step: Database, entry: Entry): Promise<boolean> {
	if (!(await isBooked(step, entry))) return false;
	await holdAccounts(step, entry.owner);
	const taken = await sumsOf(step, entry.owner, entry);
	const back = creditKinds.map((kind) => [kind, -taken[kind]]);
	await write(step, entry, Object.fromEntries(back));
	return true;
}

/** The same, also for what arrives later than its end: then it takes nothing any more. */
export async function callOff(step: Database, entry: Entry): Promise<void> {
	await holdAccounts(step, entry.owner);
	if (!(await giveBack(step, entry))) await insert(step, entry, [["gift", 0]]);
	await forgetCalledOff(step, entry);
}

/** What was called off long ago arrives no more. Anybody can invent more of it than a disk holds. */
async function forgetCalledOff(
	step: Database,
	{ owner, reason }: Entry,
): Promise<void> {
	await sql`
		delete from "creditLines" where owner = ${owner} and reason = ${reason}
		and request in (
			select request from "creditLines"
			where owner = ${owner} and reason = ${reason}
			group by request having sum(amount) = 0
			order by max(id) desc offset ${mostChanges}
		)
	`.execute(step);
}

/** A guest's lines are the account's now, but for what that has booked itself. */
export async function joinLedgers(
	step: Database,
	guest: string,
	account: string,
): Promise<void> {
	await holdAccounts(step, guest, account);
	await sql`
		update "creditLines" line set owner = ${account}
		where owner = ${guest} and not exists (
			select from "creditLines" own where own.owner = ${account}
			and own.reason = line.reason and own.request = line.request
		)
		returning ${tellChange(creditsPath(account))}
	`.execute(step);
}

async function isBooked(
	step: Database,
	{ owner, reason, request }: Entry,
): Promise<boolean> {
	const line = await step
		.selectFrom("creditLines")
		.select("id")
		.where("owner", "=", owner)
		.where("reason", "=", reason)
		.where("request", "=", request)
		.limit(1)
		.executeTakeFirst();
	return Boolean(line);
}

async function sumsOf(
	step: Database,
	owner: string,
	entry?: Entry,
): Promise<Amounts> {
	let lines = step
		.selectFrom("creditLines")
		.select(["kind", sql<number>`sum(amount)::integer`.as("amount")])
		.where("owner", "=", owner)
		.groupBy("kind");
	if (entry)
		lines = lines
			.where("reason", "=", entry.reason)
			.where("request", "=", entry.request);
	const sums = Object.fromEntries(
		creditKinds.map((kind) => [kind, 0]),
	) as Amounts;
	for (const { kind, amount } of await lines.execute()) sums[kind] = amount;
	return sums;
}

async function write(
	step: Database,
	entry: Entry,
	amounts: Partial<Amounts>,
): Promise<void> {
	const lines = creditKinds.flatMap((kind): [CreditKind, number][] =>
		amounts[kind] ? [[kind, amounts[kind]]] : [],
	);
	if (lines.length) await insert(step, entry, lines);
}

async function insert(
	step: Database,
	{ owner, reason, request, subject }: Entry,
	lines: [CreditKind, number][],
): Promise<void> {
	await step
		.insertInto("creditLines")
		.values(
			lines.map(([kind, amount]) => ({
				owner,
				reason,
				request,
				subject,
				kind,
				amount,
			})),
		)
		.returning(tellChange(creditsPath(owner)).as("told"))
		.execute();
}
