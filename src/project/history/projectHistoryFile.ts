import type { ProjectDocument } from "../projectDocument.ts";
import {
	dateOf,
	localIsoText,
	projectDocumentFromJson,
	projectDocumentToJson,
} from "../projectDocumentJson.ts";
import { asMap, maps, optional, required } from "../storedFields.ts";
import type { ProjectHistory } from "./projectHistory.ts";

/** The encoded snapshots: a step never changes, so each is written out once. */
const encoded = new WeakMap<ProjectDocument, Blob>();

function encodeSnapshot(document: ProjectDocument): Blob {
	let blob = encoded.get(document);
	if (!blob) {
		const text = JSON.stringify(projectDocumentToJson(document), null, 2);
		blob = new Blob([`\n    ${text.replaceAll("\n", "\n    ")}`]);
		encoded.set(document, blob);
	}
	return blob;
}

/** The content of the history's file: JSON, indented by two spaces. */
export function encodeProjectHistory(history: ProjectHistory): Blob {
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
	if (!snapshots.length) return new Blob([frame]);
	const inside = frame.indexOf("[]") + 1;
	return new Blob([
		frame.slice(0, inside),
		...snapshots.flatMap((document, at) =>
			at ? [",", encodeSnapshot(document)] : [encodeSnapshot(document)],
		),
		`\n  ${frame.slice(inside)}`,
	]);
}

/** Fails when the text is no history or one of its snapshots can't be read. */
export function decodeProjectHistory(text: string): ProjectHistory {
	const map = asMap(JSON.parse(text));
	required(map, "snapshots", "list");
	return {
		version: optional(map, "version", "integer") ?? 1,
		createdAt: dateOf(map, "createdAt"),
		updatedAt: dateOf(map, "updatedAt"),
		snapshots: maps(map, "snapshots").map(projectDocumentFromJson),
		historyIndex: optional(map, "historyIndex", "integer") ?? -1,
	};
}
