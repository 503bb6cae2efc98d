import { sql } from "kysely";
import { encrypt, generateRequestDetails } from "web-push";
import { noticeParameter, type PushedNotice } from "../../protocol/notices.ts";
import type { Answers } from "../calls/answerCall.ts";
import { CallError } from "../calls/callError.ts";
import type { Database, OpenDatabase } from "../database/database.ts";
import { logFault, sentenceOf } from "../outages.ts";
import type { Room } from "../rooms.ts";
import type { Settings } from "../settings.ts";
import { type Notice, noticeChannel, targetOf } from "./notice.ts";
import { noticeText } from "./noticeText.ts";
import { type PushKeys, pushKeys } from "./pushKeys.ts";
import { isPushService } from "./pushServices.ts";

/** An account has no more phones than that; the one that came first makes room. */
const mostPhones = 20;
const lookAgainMs = 60_000;
const answerLimitMs = 15_000;
const keptSeconds = 24 * 3600;
/** They take half an hour. */
const mostTries = 6;

/** Sends people's phones what happened while the app was closed. Any number of servers share the work. */
export class Notices implements Room {
	readonly answers = {
		push_subscribe: async ({ endpoint, renews, ...seal }, caller) => {
			if (!isPushService(endpoint, this.settings.pushService))
				throw new CallError(422, "invalid-argument", "Nobody pushes there");
			const { id: owner, session } = caller;
			const phone = { owner, session, ...seal };
			await this.database
				.insertInto("pushPhones")
				.values({ endpoint, ...phone })
				// It belongs to whoever is signed in there now.
				.onConflict((known) => known.column("endpoint").doUpdateSet(phone))
				.execute();
			if (renews && renews !== endpoint)
				await this.#renew(renews, endpoint, owner);
			await this.database
				.deleteFrom("pushPhones")
				.where("endpoint", "in", (phones) =>
					phones
						.selectFrom("pushPhones")
						.select("endpoint")
						.where("owner", "=", owner)
						.orderBy("since", "desc")
						.offset(mostPhones),
				)
				.execute();
			return {};
		},
		push_unsubscribe: async ({ endpoint }, { id }) => {
			await this.database
				.deleteFrom("pushPhones")
				.where("endpoint", "=", endpoint)
				.where("owner", "=", id)
				.execute();
			return {};
		},
	} satisfies Partial<Answers>;

	#timer: NodeJS.Timeout | undefined;
	#sending = Promise.resolve();
	#isDue = false;
	#isClosed = false;

	private constructor(
		private readonly database: Database,
		private readonly settings: Settings,
		private readonly keys: PushKeys,
	) {}

	static async open(base: OpenDatabase, settings: Settings): Promise<Notices> {
		const { database } = base;
		const notices = new Notices(database, settings, await pushKeys(database));
		await base.listen(noticeChannel, () => notices.#look());
		notices.#timer = setInterval(() => notices.#look(), lookAgainMs).unref();
		notices.#look();
		return notices;
	}

	async config() {
		return { push_key: this.keys.publicKey };
	}

	async close(): Promise<void> {
		this.#isClosed = true;
		clearInterval(this.#timer);
		await this.#sending;
	}

	/** Nobody hears anything at the old address any more: what waits there goes to the new one. */
	async #renew(from: string, to: string, owner: string): Promise<void> {
		await this.database.transaction().execute(async (step) => {
			const before = await step
				.selectFrom("pushPhones")
				.select("language")
				.where("endpoint", "=", from)
				.where("owner", "=", owner)
				.forUpdate()
				.executeTakeFirst();
			if (!before) return;
			// A browser knows its own language, not the one that was chosen in the app.
			await step
				.updateTable("pushPhones")
				.set(before)
				.where("endpoint", "=", to)
				.execute();
			await step
				.updateTable("pushMessages")
				.set({ phone: to, dueAt: sql`now()` })
				.where("phone", "=", from)
				.execute();
			await step
				.deleteFrom("pushPhones")
				.where("endpoint", "=", from)
				.execute();
		});
		this.#look();
	}

	/** One look after the other, and none twice. */
	#look(): void {
		if (this.#isClosed || this.#isDue) return;
		this.#isDue = true;
		this.#sending = this.#sending
			.then(async () => {
				this.#isDue = false;
				while (!this.#isClosed && (await this.#sendSome()));
			})
			.catch(logFault);
	}

	/** Answers whether there was anything to send. What fails is due again later, also when this server ends. */
	async #sendSome(): Promise<boolean> {
		const due = await this.database
			.with("due", (step) =>
				step
					.selectFrom("pushMessages")
					.select("id")
					.where("dueAt", "<=", sql<Date>`now()`)
					.orderBy("id")
					.limit(20)
					.forUpdate()
					.skipLocked(),
			)
			.updateTable("pushMessages as message")
			.from(["due", "pushPhones as phone"])
			.set({
				tries: sql`tries + 1`,
				dueAt: sql`now() + interval '30 seconds' * 2 ^ tries`,
			})
			.whereRef("message.id", "=", "due.id")
			.whereRef("phone.endpoint", "=", "message.phone")
			.returning(["message.id", "notice", "tries"])
			.returning(["endpoint", "p256dh", "auth", "language"])
			.execute();
		await Promise.all(
			due.map(async ({ id, notice, tries, language, ...phone }) => {
				const status = await this.#send(phone, notice, language);
				// The phone wants to hear nothing more.
				if (status === 404 || status === 410)
					await this.database
						.deleteFrom("pushPhones")
						.where("endpoint", "=", phone.endpoint)
						.execute();
				else if (!mayPass(status) || tries >= mostTries)
					await this.database
						.deleteFrom("pushMessages")
						.where("id", "=", id)
						.execute();
			}),
		);
		return due.length > 0;
	}

	/** Answers with the status of the push service; 0 when it can't be reached. */
	async #send(
		{ endpoint, ...keys }: Record<"endpoint" | keyof SealKeys, string>,
		notice: Notice,
		language: string,
	): Promise<number> {
		// No browser has such keys: nobody is there.
		if (!areSealKeys(keys)) return 410;
		const opens = `/?${noticeParameter}=${targetOf(notice)}`;
		const content: PushedNotice = { text: noticeText(notice, language), opens };
		try {
			const { method, headers, body } = generateRequestDetails(
				{ endpoint, keys },
				JSON.stringify(content),
				{
					TTL: keptSeconds,
					vapidDetails: { ...this.keys, subject: this.#sender },
				},
			);
			const { status } = await fetch(endpoint, {
				method,
				headers: headers as Record<string, string>,
				body: new Uint8Array(body ?? []),
				// It could lead elsewhere.
				redirect: "manual",
				signal: AbortSignal.timeout(answerLimitMs),
			});
			if (status >= 300 && status !== 404 && status !== 410)
				console.error(`${new URL(endpoint).host} answered a push: ${status}`);
			return status;
		} catch (error) {
			console.error(`A push did not go: ${sentenceOf(error)}`);
			return 0;
		}
	}

	/** Whom push services may write to when something is wrong. */
	get #sender(): string {
		const { address, mailSender } = this.settings;
		if (address.startsWith("https:")) return address;
		return `mailto:${/[^\s<]+@[^\s>]+/.exec(mailSender)?.[0]}`;
	}
}

/** By which a phone reads what is sent to it. */
type SealKeys = Record<"p256dh" | "auth", string>;

function areSealKeys({ p256dh, auth }: SealKeys): boolean {
	try {
		encrypt(p256dh, auth, "", "aes128gcm");
		return true;
	} catch {
		return false;
	}
}

const mayPass = (status: number) =>
	status === 0 || status === 429 || status >= 500;
