/*
 * Marks the trials that are due in one statement, then mails their owners one after another in the
 * language they asked for. A mail that fails has its mark taken off, so a later run finds the
 * trial again while it still lasts.
 */
import { sql } from "kysely";
import { reminderDays } from "../../protocol/store.ts";
import type { Database } from "../database/database.ts";
import type { SendMail } from "../mail/sendMail.ts";
import { sentenceOf } from "../outages.ts";
import { storeTextsIn } from "./storeTexts.ts";

/** Mails those whose trial ends soon what comes then, once, if they want to know. */
export async function remindOfTrials(
	database: Database,
	sendMail: SendMail,
	movesMoney: boolean,
	address: string,
): Promise<void> {
	// Choosing and marking are one step, so a run that comes meanwhile doesn't pick the same
	// trials.
	const due = await database
		.updateTable("plans")
		.from("user")
		.set({ remindedAt: sql`now()` })
		.whereRef("user.id", "=", "plans.owner")
		.where("isTrial", "=", true)
		.where("isEnding", "=", false)
		.where("remindIn", "is not", null)
		.where("remindedAt", "is", null)
		.where("until", ">", sql<Date>`now()`)
		.where("until", "<", sql<Date>`now() + ${reminderDays} * interval '1 day'`)
		.returning(["plans.id", "product", "until", "remindIn", "email"])
		.execute();
	for (const { id, product, until, remindIn, email } of due) {
		// The column holds both the wish to be reminded and its language; null means no reminder,
		// and such rows are not chosen above.
		const language = remindIn ?? "en";
		const texts = storeTextsIn(language);
		const date = until.toLocaleDateString(language, { dateStyle: "long" });
		const { amount, currency } = product.price;
		const price = new Intl.NumberFormat(language, {
			style: "currency",
			currency,
		}).format(amount);
		const then = movesMoney
			? texts[product.every].replace("{price}", price)
			: texts.withoutMoney;
		await sendMail({
			to: email,
			subject: texts.trialEnds.replace("{date}", date),
			text: [then, texts.wayOut, address].join("\n\n"),
		}).catch(async (error) => {
			// The error ends here, so the others still get their mails.
			console.error(`A trial's reminder did not go: ${sentenceOf(error)}`);
			// It is tried again.
			await database
				.updateTable("plans")
				.set({ remindedAt: null })
				.where("id", "=", id)
				.execute();
		});
	}
}
