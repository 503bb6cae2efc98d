import { randomInt } from "node:crypto";
import { sql } from "kysely";
import {
	type ReferralRefusal,
	referralCode,
	type UserCredit,
} from "../../protocol/credits.ts";
import type { Caller } from "../accounts/accounts.ts";
import { CallError } from "../calls/callError.ts";
import type { Database } from "../database/database.ts";
import { digestOfAddress } from "../digest.ts";
import type { LiveDocument } from "../documents/liveDocuments.ts";
import { tell } from "../notices/notice.ts";
import type { Room } from "../rooms.ts";
import type { Shelf } from "../store/shelf.ts";
import {
	balanceOf,
	bring,
	creditsPath,
	holdAccounts,
	joinLedgers,
	lastChanges,
} from "./ledger.ts";

/** What accounts have to spend. Nobody but the server changes it. */
export class Credits implements Room {
	readonly answers = {
		grant_welcome_credits: async (_, caller) => {
			const creditsEarned = await this.welcome(caller);
			return { granted: creditsEarned > 0, creditsEarned };
		},
		referral_redeem: async ({ code }, caller) => ({
			credits_earned: await this.redeem(caller, code),
		}),
		credits_changes: async (_, { id }) => ({
			changes: await lastChanges(this.database, id),
		}),
	} satisfies Room["answers"];

	constructor(
		private readonly database: Database,
		/** What a new account gets; without it nothing costs anything. */
		private readonly welcomeGift: number,
		private readonly shelf: Shelf,
	) {}

	documentFor(caller: Caller, path: string): LiveDocument | undefined {
		if (path !== "userCredit") return undefined;
		return { path: creditsPath(caller.id), read: () => this.read(caller) };
	}

	async read(caller: Caller): Promise<UserCredit> {
		const { id, isGuest } = caller;
		if (!isGuest) await this.#open(this.database, caller);
		const found = await this.database
			.selectFrom("userCredit")
			.select(["referralCode", "referralCount", "hasRedeemed"])
			.where("owner", "=", id)
			.executeTakeFirst();
		return {
			...(await balanceOf(this.database, id)),
			referralCode: null,
			referralCount: 0,
			hasRedeemed: false,
			...found,
		};
	}

	joined(guest: string, account: string): Promise<void> {
		return this.database
			.transaction()
			.execute((step) => joinLedgers(step, guest, account));
	}

	/** The gift for a new account, once for each address; answers how much it was. */
	async welcome(caller: Caller): Promise<number> {
		const { id, email, isGuest, isVerified } = caller;
		if (!this.welcomeGift || isGuest || !isVerified) return 0;
		const address = digestOfAddress(email);
		return this.database.transaction().execute(async (step) => {
			const isNew = await step
				.insertInto("welcomed")
				.values({ address })
				.onConflict((conflict) => conflict.doNothing())
				.returning("address")
				.executeTakeFirst();
			if (!isNew) return 0;
			await this.#open(step, caller);
			const entry = {
				owner: id,
				reason: "welcome",
				request: "",
				subject: null,
			} as const;
			await bring(step, entry, "gift", this.welcomeGift);
			return this.welcomeGift;
		});
	}

	/** Uses a friend's code: both get something for it, once. */
	async redeem(caller: Caller, code: string): Promise<number> {
		const { id, isGuest } = caller;
		if (isGuest) throw new CallError(403, "permission-denied", "Sign in first");
		if (!referralCode.test(code)) throw refusal("referralCodeFormat");
		const { friends } = await this.shelf.read();
		return this.database.transaction().execute(async (step) => {
			await this.#open(step, caller);
			// In one order, or two friends who use each other's code would wait for ever.
			const rows = await step
				.selectFrom("userCredit")
				.innerJoin("user", "user.id", "userCredit.owner")
				.selectAll("userCredit")
				.select("user.email")
				.where(({ eb, or }) =>
					or([
						eb("owner", "=", id),
						eb("referralCode", "=", code.toUpperCase()),
					]),
				)
				.orderBy("owner")
				.forUpdate("userCredit")
				.execute();
			const own = rows.find(({ owner }) => owner === id);
			const friend = rows.find(
				({ referralCode }) => referralCode === code.toUpperCase(),
			);
			if (own?.hasRedeemed) throw refusal("referralAlreadyRedeemed");
			if (!friend) throw refusal("referralCodeNotFound");
			const [invited, inviting] = [caller, friend].map(({ email }) =>
				digestOfAddress(email),
			) as [string, string];
			if (invited === inviting) throw refusal("cannotUseOwnReferralCode");
			// By all accounts of the same person's, one after the other.
			await sql`select pg_advisory_xact_lock(hashtext(${inviting}))`.execute(
				step,
			);
			const { count } = await step
				.selectFrom("referrals")
				.select(({ fn }) => fn.countAll<string>().as("count"))
				.where("friend", "=", inviting)
				.executeTakeFirstOrThrow();
			if (Number(count) >= friends.most)
				throw refusal("referralCodeLimitReached");
			const isNew = await step
				.insertInto("referrals")
				.values({ invited, friend: inviting })
				.onConflict((conflict) => conflict.doNothing())
				.returning("invited")
				.executeTakeFirst();
			// By another account of the same person's.
			if (!isNew) throw refusal("referralAlreadyRedeemed");
			await step
				.updateTable("userCredit")
				.set({ hasRedeemed: true })
				.where("owner", "=", id)
				.execute();
			await step
				.updateTable("userCredit")
				.set({ referralCount: friend.referralCount + 1 })
				.where("owner", "=", friend.owner)
				.execute();
			const { creditsForInviting, creditsForInvited } = friends;
			await holdAccounts(step, friend.owner, id);
			// Once for each of the two, whatever accounts they have later.
			for (const [owner, request, credits] of [
				[friend.owner, invited, creditsForInviting],
				[id, "", creditsForInvited],
			] as const)
				await bring(
					step,
					{ owner, reason: "friend", request, subject: null },
					"referral",
					credits,
				);
			if (creditsForInviting)
				await tell(step, friend.owner, {
					kind: "friend",
					credits: creditsForInviting,
				});
			return creditsForInvited;
		});
	}

	/** An account without any yet gets a code for its friends, and keeps what an earlier one with its address has used. */
	async #open(step: Database, { id, email }: Caller): Promise<void> {
		const address = digestOfAddress(email);
		// Without letters and digits that are taken for one another.
		const letters = "ABCDEFGHJKMNPQRSTUVWXYZ23456789";
		const referralCode = Array.from(
			{ length: 8 },
			() => letters[randomInt(letters.length)],
		).join("");
		await step
			.insertInto("userCredit")
			.values(({ selectFrom, exists }) => ({
				owner: id,
				referralCode,
				referralCount: selectFrom("referrals")
					.select(({ fn }) => fn.countAll<number>().as("count"))
					.where("friend", "=", address),
				hasRedeemed: exists(
					selectFrom("referrals")
						.where("invited", "=", address)
						.select("friend"),
				).$castTo<boolean>(),
			}))
			.onConflict((conflict) => conflict.column("owner").doNothing())
			.execute();
	}
}

const refusal = (code: ReferralRefusal) =>
	new CallError(409, code, "This code was refused");
