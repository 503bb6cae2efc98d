import { isPlainPath } from "../../../protocol/filePath.ts";
import { checkDocument } from "../../../protocol/remoteUi/checkDocument.ts";
import {
	asMap,
	optional,
	required,
	type StoredMap,
} from "../../project/storedFields.ts";
import type { FlowCopy } from "./flowTexts.ts";

/** Screens that the user's choice puts between the others. */
export interface FlowBranch {
	/** They follow the screen at this place. */
	afterIndex: number;
	screens: readonly string[];
}

/** A sequence of screens, each a document of its own. */
export interface RemoteFlow {
	name: string;
	screens: readonly string[];
	copy?: FlowCopy;
	/** Pages after the first show how far one is. */
	progressHeader: boolean;
	/** Older apps can't show it. */
	minAppVersion?: string;
	/** The one that comes with the app is shown at once, and newer ones at the next start. */
	bundle: boolean;
	branch?: FlowBranch;
}

/** Where flows are read from. */
export interface RemoteFlowSource {
	folderOf: (flow: string) => string;
	read: (path: string) => Promise<string>;
	/** Whether its screens come from outside, so that none is shown before all can be. */
	isRemote: boolean;
}

/** Names come from documents, too: none may lead out of the flow's folder. */
const isPlainName = (name: string) => isPlainPath(name) && !name.includes("/");

export async function loadFlowFromSource(
	source: RemoteFlowSource,
	name: string,
): Promise<RemoteFlow> {
	const flow = await readFlow(source, name);
	const screens = [...flow.screens, ...(flow.branch?.screens ?? [])];
	// Its texts have not arrived, or can't be read: nobody would know what they see.
	if (
		source.isRemote &&
		!flow.copy &&
		screens.some((text) => /\bdata\.t\./.test(text))
	)
		throw new TypeError(`rfw flow "${name}" lacks its texts`);
	return flow;
}

async function readFlow(
	{ folderOf, read, isRemote }: RemoteFlowSource,
	name: string,
): Promise<RemoteFlow> {
	if (!isPlainName(name)) throw new TypeError(`"${name}" is no name of a flow`);
	const folder = folderOf(name);
	const screen = async (screen: string) => {
		if (!isPlainName(screen))
			throw new TypeError(`rfw flow "${name}": "${screen}" is no screen`);
		const text = await read(`${folder}${screen}.rfwtxt`);
		if (isRemote) checkDocument(text);
		return text;
	};
	const all = (names: unknown[]) => Promise.all(names.map(String).map(screen));
	const [copy, text] = await Promise.all([
		read(`${folder}${name}.copy.json`)
			.then((text) => asMap(JSON.parse(text)))
			.catch(() => undefined),
		read(`${folder}${name}.json`).catch(() => undefined),
	]);
	if (text === undefined)
		return {
			name,
			screens: [await screen(name)],
			copy,
			progressHeader: true,
			bundle: false,
		};
	const document = asMap(JSON.parse(text));
	const names = required(document, "screens", "list");
	const [screens, branch] = await Promise.all([
		all(names),
		branchOf(document, names, name, all),
	]);
	return {
		name,
		screens,
		copy,
		branch,
		minAppVersion: optional(document, "minAppVersion", "text"),
		progressHeader: optional(document, "progressHeader", "flag") ?? true,
		bundle: optional(document, "bundle", "flag") ?? false,
	};
}

async function branchOf(
	{ branch }: StoredMap,
	names: unknown[],
	flow: string,
	readAll: (names: unknown[]) => Promise<string[]>,
): Promise<FlowBranch | undefined> {
	if (typeof branch !== "object" || !branch || Array.isArray(branch))
		return undefined;
	const map = branch as StoredMap;
	const afterIndex = names.indexOf(optional(map, "after", "text") ?? "");
	if (afterIndex < 0)
		throw new TypeError(
			`rfw flow "${flow}": branch.after must name a screen in "screens"`,
		);
	return {
		afterIndex,
		screens: await readAll(required(map, "screens", "list")),
	};
}

const remoteUiAssetPattern = /remote_ui\/[A-Za-z0-9_./-]+/g;

/** The pictures and films that the screens name, each once. */
export function mediaOf({ screens, branch }: RemoteFlow): string[] {
	const texts = [...screens, ...(branch?.screens ?? [])];
	const named = texts.flatMap((text) => text.match(remoteUiAssetPattern) ?? []);
	return [...new Set(named)].filter(isPlainPath);
}
