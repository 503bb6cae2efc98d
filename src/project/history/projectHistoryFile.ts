import type { ProjectDocument } from "../projectDocument.ts";
import {
	dateOf,
	type KnownItems,
	localIsoText,
	projectDocumentFromJson,
	projectDocumentToJson,
} from "../projectDocumentJson.ts";
import { asMap, optional, required, type StoredMap } from "../storedFields.ts";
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

/** A history as far as it could be read. */
interface DecodedHistory {
	history: ProjectHistory;
	/** What could not be read of it, and why. */
	damages: readonly unknown[];
	/** Whether it still has the step that was shown last. */
	isAsLeft: boolean;
}

/**
 * Each step is read by itself. Where the one is damaged that was shown last, the one before it
 * is shown instead.
 */
export function decodeProjectHistory(text: string): DecodedHistory {
	const damages: unknown[] = [];
	const readable = <T>(read: () => T): T | undefined => {
		try {
			return read();
		} catch (error) {
			damages.push(error);
			return undefined;
		}
	};
	const whole = () => {
		const map = asMap(JSON.parse(text));
		return { map, stored: required(map, "snapshots", "list") };
	};
	const { map, stored } = readable(whole) ?? partsOf(text);
	const known: KnownItems = new Map();
	const steps = stored.map((step) =>
		readable(() => projectDocumentFromJson(asMap(step), known)),
	);
	const shown = readable(() => {
		const index = optional(map, "historyIndex", "integer") ?? -1;
		const isEmpty = !stored.length && index === -1;
		if (!isEmpty && !(index in stored))
			throw new RangeError(`There is no step ${index}`);
		return index;
	});
	const isThere = (step: ProjectDocument | undefined) => step !== undefined;
	const snapshots = steps.filter(isThere);
	const upToShown = steps.slice(0, (shown ?? steps.length) + 1).filter(isThere);
	return {
		history: {
			version: readable(() => optional(map, "version", "integer")) ?? 1,
			createdAt: readable(() => dateOf(map, "createdAt")) ?? new Date(),
			updatedAt: readable(() => dateOf(map, "updatedAt")) ?? new Date(),
			snapshots,
			historyIndex: snapshots.length ? Math.max(0, upToShown.length - 1) : -1,
		},
		damages,
		isAsLeft: steps[shown ?? -1] !== undefined,
	};
}

/** What a text still holds that is no JSON any more: each step has lines of its own in it. */
function partsOf(text: string): { map: StoredMap; stored: unknown[] } {
	const [, ...steps] = text.split(/^ {4}\{$/m);
	const number = (key: string) => {
		const [, digits] =
			new RegExp(`^ {2}"${key}": (\\d+)`, "m").exec(text) ?? [];
		return digits && Number(digits);
	};
	return {
		map: {
			version: number("version"),
			historyIndex: number("historyIndex"),
		},
		stored: steps.map((step) => {
			try {
				return JSON.parse(`{${step.slice(0, step.indexOf("\n    }"))}}`);
			} catch {
				return undefined;
			}
		}),
	};
}
