import type { ProjectDocument } from "../projectDocument.ts";
import {
	dateOf,
	type KnownItems,
	localIsoText,
	projectDocumentFromJson,
	projectDocumentToJson,
} from "../projectDocumentJson.ts";
import { asMap, maps, optional, required } from "../storedFields.ts";
import type { ProjectHistory } from "./projectHistory.ts";

const encoder = new TextEncoder();

/** Each snapshot's text: a step never changes, so it is encoded once. */
const encoded = new WeakMap<ProjectDocument, Uint8Array>();

/** A snapshot as it stands in the file. */
function encodeSnapshot(document: ProjectDocument): Uint8Array {
	let bytes = encoded.get(document);
	if (!bytes) {
		// Two lists around it give it the indentation that it has in the file.
		const text = JSON.stringify([[projectDocumentToJson(document)]], null, 2);
		bytes = encoder.encode(text.slice("[\n  [".length, -"\n  ]\n]".length));
		encoded.set(document, bytes);
	}
	return bytes;
}

/** The content of the history's file, piece by piece: JSON, indented by two spaces. */
export function* encodeProjectHistory(
	history: ProjectHistory,
): Generator<Uint8Array> {
	const { version, createdAt, updatedAt, snapshots, historyIndex } = history;
	const times = {
		createdAt: localIsoText(createdAt),
		updatedAt: localIsoText(updatedAt),
	};
	const frame = JSON.stringify(
		{ version, ...times, snapshots: [], historyIndex },
		null,
		2,
	);
	const inside = frame.indexOf("[]") + 1;
	yield encoder.encode(frame.slice(0, inside));
	for (const [at, document] of snapshots.entries()) {
		if (at) yield encoder.encode(",");
		yield encodeSnapshot(document);
	}
	const end = snapshots.length ? "\n  " : "";
	yield encoder.encode(end + frame.slice(inside));
}

/** The history's version, which stands at the beginning: the rest may be megabytes. */
export async function versionIn(file: Blob): Promise<number | undefined> {
	const start = await file.slice(0, 64).text();
	const version = /^\{\s*"version": (\d+),/.exec(start)?.[1];
	return version === undefined ? undefined : Number(version);
}

/** Fails when the text is no history or one of its snapshots can't be read. */
export function decodeProjectHistory(text: string): ProjectHistory {
	const map = asMap(JSON.parse(text));
	required(map, "snapshots", "list");
	const known: KnownItems = new Map();
	return {
		version: optional(map, "version", "integer") ?? 1,
		createdAt: dateOf(map, "createdAt"),
		updatedAt: dateOf(map, "updatedAt"),
		snapshots: maps(map, "snapshots").map((step) =>
			projectDocumentFromJson(step, known),
		),
		historyIndex: optional(map, "historyIndex", "integer") ?? -1,
	};
}
