/*
 * Gives one template through the server as a signed-in author, then multiplies its row with SQL,
 * as 10,000 requests would take far longer. The copies share the facts and files of the first.
 */
import { randomUUID } from "node:crypto";
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { sql } from "kysely";
import { giveTemplate, signInByMail } from "../server/testing/testVisitor.ts";

/** Templates of one author, as many as a feed may have after years; each with a picture. */
export const feedLength = 10_000;

const cover = join(
	import.meta.dirname,
	"../content/shipped/assets/home/stickers.poster.jpg",
);

export async function fillFeed(server, author) {
	await signInByMail(server, author, "author@example.com");
	const tid = randomUUID();
	const picture = { "thumbnail.png": readFileSync(cover) };
	const { status } = await giveTemplate(server.address, author, tid, {
		files: picture,
	});
	if (status !== 200) throw new Error(`Giving was answered with ${status}`);
	// 7919 and 500 share no divisor, so the likes are scattered over 0 to 499 and each count comes
	// 20 times: number 1 gets 419, number 2 gets 338. Dates lie a minute apart, nearly 7 days in
	// all.
	await sql`insert into templates
		(id, owner, name, description, status, facts, film, files, likes, "createdAt")
		select gen_random_uuid(), owner, 'Film ' || number, '', 'approved', facts, film,
			files, number * 7919 % 500, now() - number * interval '1 minute'
		from templates, generate_series(1, ${sql.lit(feedLength)}) number
		where id = ${tid}`.execute(server.database);
	// Gives the query planner statistics that know of the new rows.
	await sql`analyze templates`.execute(server.database);
}
