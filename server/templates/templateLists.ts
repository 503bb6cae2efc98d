import { type Selectable, sql } from "kysely";
import { z } from "zod";
import {
	previewName,
	type TemplateFacts,
	type TemplateSort,
	type TemplateStatus,
	type TemplateSummary,
	templateFolder,
	templatesPerPage,
	thumbnailName,
} from "../../protocol/templates/templates.ts";
import type { Caller } from "../accounts/accounts.ts";
import { CallError } from "../calls/callError.ts";
import type { Database } from "../database/database.ts";
import type { Tables } from "../database/tables.ts";
import { photoAddress } from "../people/photoAddress.ts";

/** A page of what everybody sees, from a place on. */
export async function feedPage(
	database: Database,
	caller: Caller,
	sort: TemplateSort,
	after: string | null,
): Promise<{ templates: TemplateSummary[]; next: string | null }> {
	const place = after === null ? undefined : placeOf(after);
	let page = summaries(database, caller)
		.select(["likes", sql<string>`templates."createdAt"::text`.as("at")])
		.where("status", "=", "approved");
	if (sort === "mostLiked") {
		page = page.orderBy("likes", "desc");
		if (place)
			page = page.where(
				sql<boolean>`(likes, templates."createdAt", templates.id) <
						(${place.likes}::integer, ${place.at}::timestamptz, ${place.id}::uuid)`,
			);
	} else if (place)
		page = page.where(
			sql<boolean>`(templates."createdAt", templates.id) <
					(${place.at}::timestamptz, ${place.id}::uuid)`,
		);
	const found = await page
		.orderBy("templates.createdAt", "desc")
		.orderBy("templates.id", "desc")
		.limit(templatesPerPage)
		.execute();
	const last = found.at(-1);
	return {
		templates: found.map(summaryOf),
		next:
			last && found.length === templatesPerPage
				? JSON.stringify([last.likes, last.at, last.id])
				: null,
	};
}

/** All templates, and what the caller thinks of them. */
export const summaries = (database: Database, { id }: Caller) =>
	database
		.selectFrom("templates")
		.leftJoin("templateLikes as liked", (join) =>
			join
				.onRef("liked.template", "=", "templates.id")
				.on("liked.owner", "=", id),
		)
		.leftJoin("templateSaves as saved", (join) =>
			join
				.onRef("saved.template", "=", "templates.id")
				.on("saved.owner", "=", id),
		)
		.leftJoin("people as author", "author.owner", "templates.owner")
		.select([
			"templates.id",
			"templates.owner",
			"templates.name",
			"description",
			"status",
			"facts",
			"likes",
			"author.name as authorName",
			"author.photoId as authorPhoto",
			sql<string[]>`array(select jsonb_object_keys(files))`.as("fileNames"),
			sql<boolean>`liked.owner is not null`.as("isLiked"),
			sql<boolean>`saved.owner is not null`.as("isSaved"),
		]);

/** As PostgreSQL writes it. */
const time = /^\d{4}(-\d\d){2} \d\d(:\d\d){2}(\.\d+)?[+-]\d\d(:\d\d)?$/;

/** Where a page ended; fails for what no page has told. */
function placeOf(text: string) {
	const told = z
		.tuple([z.int32(), z.string().regex(time), z.uuid()])
		.safeParse(parsed(text));
	if (!told.success)
		throw new CallError(422, "invalid-argument", "There is no such place");
	const [likes, at, id] = told.data;
	return { likes, at, id };
}

function parsed(text: string): unknown {
	try {
		return JSON.parse(text);
	} catch {
		return undefined;
	}
}

interface Found
	extends Pick<Selectable<Tables["templates"]>, "id" | "owner" | "name"> {
	description: string;
	status: TemplateStatus;
	facts: TemplateFacts;
	likes: number;
	authorName: string | null;
	authorPhoto: string | null;
	fileNames: string[];
	isLiked: boolean;
	isSaved: boolean;
}

export function summaryOf(found: Found): TemplateSummary {
	const pathOf = (file: string) =>
		found.fileNames.includes(file) ? templateFolder(found.id) + file : null;
	return {
		...found.facts,
		id: found.id,
		name: found.name,
		description: found.description,
		authorUserId: found.owner,
		authorName: found.authorName || null,
		authorPhoto: photoAddress(found.authorPhoto),
		likeCount: found.likes,
		previewR2Url: pathOf(previewName),
		thumbnailR2Url: pathOf(thumbnailName),
		status: found.status,
		isLikedByMe: found.isLiked,
		isSavedByMe: found.isSaved,
	};
}
