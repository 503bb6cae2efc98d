import { randomUUID } from "node:crypto";
import type { IncomingMessage, ServerResponse } from "node:http";
import { sql } from "kysely";
import { largestPhoto, type Person } from "../../protocol/people.ts";
import type { Caller } from "../accounts/accounts.ts";
import { CallError } from "../calls/callError.ts";
import type { Database } from "../database/database.ts";
import type { LiveDocument } from "../documents/liveDocuments.ts";
import type { Room } from "../rooms.ts";
import { mostTemplates } from "../templates/publishTemplate.ts";
import { summaries, summaryOf } from "../templates/templateLists.ts";
import { photoAddress, photos } from "./photoAddress.ts";
import { plainPhoto } from "./plainPhoto.ts";

/** Who people are to others. What only they may see of themselves is with their accounts. */
export class People implements Room {
	constructor(private readonly database: Database) {}

	readonly answers = {
		people_update: async ({ name, line, photo }, { id, isGuest }) => {
			if (isGuest)
				throw new CallError(403, "permission-denied", "Sign in first");
			const said = {
				name,
				line,
				...(photo === null ? noPhoto : photo && newPhoto(photo)),
			};
			await this.database
				.insertInto("people")
				.values({ owner: id, ...said })
				.onConflict((known) => known.column("owner").doUpdateSet(said))
				.execute();
			return {};
		},
		people_templates: async ({ uid }, caller) => {
			const found = await summaries(this.database, caller)
				.where("templates.owner", "=", uid)
				.where("status", "=", "approved")
				.orderBy("templates.createdAt", "desc")
				.limit(mostTemplates)
				.execute();
			return { templates: found.map(summaryOf) };
		},
	} satisfies Room["answers"];

	readonly addresses = {
		[photos]: (request: IncomingMessage, response: ServerResponse) =>
			this.#sendPhoto(request, response),
	};

	documentFor(_caller: Caller, path: string): LiveDocument | undefined {
		const [, id] = /^people\/(\w{1,50})$/.exec(path) ?? [];
		return id
			? { path, read: () => this.#read(id), isPublic: true }
			: undefined;
	}

	async #read(id: string): Promise<Person | null> {
		const found = await this.database
			.selectFrom("user")
			.leftJoin("people", "people.owner", "user.id")
			.where("user.id", "=", id)
			.where("isAnonymous", "is not", true)
			.select(["people.name", "line", "photoId", "createdAt"])
			.select(({ selectFrom }) => [
				selectFrom("templates")
					.whereRef("templates.owner", "=", "user.id")
					.where("status", "=", "approved")
					.select(
						sql<
							number[]
						>`array[count(*), coalesce(sum(likes), 0)]::integer[]`.as("counts"),
					)
					.as("counts"),
			])
			.executeTakeFirst();
		if (!found) return null;
		const [templateCount = 0, likeCount = 0] = found.counts ?? [];
		return {
			name: found.name ?? "",
			line: found.line ?? "",
			photo: photoAddress(found.photoId),
			joinedAt: found.createdAt.getTime(),
			templateCount,
			likeCount,
		};
	}

	async #sendPhoto(
		{ url = "" }: IncomingMessage,
		response: ServerResponse,
	): Promise<void> {
		const id = url.slice(photos.length);
		const found = /^[\da-f-]{36}$/.test(id)
			? await this.database
					.selectFrom("people")
					.select("photo")
					.where(sql<boolean>`"photoId"::text = ${id}`)
					.executeTakeFirst()
			: undefined;
		if (!found?.photo) response.writeHead(404).end();
		else
			response
				.writeHead(200, {
					"content-type": "image/jpeg",
					// Another photo has another address; one that is gone shall not stay for long.
					"cache-control": "public, max-age=86400",
				})
				.end(Buffer.from(found.photo, "base64"));
	}
}

const noPhoto = { photoId: null, photo: null };

function newPhoto(text: string) {
	const photo = plainPhoto(Buffer.from(text, "base64"));
	if (!photo || photo.length > largestPhoto)
		throw new CallError(422, "invalid-argument", "This is no such photo");
	return { photoId: randomUUID(), photo: photo.toString("base64") };
}
