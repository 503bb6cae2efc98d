import {
	makeSavedCard,
	readSavedCard,
	savedCoverPath,
} from "../../media/gallery/savedCard.ts";
import { mediaKindOfPath } from "../../media/view/mediaKind.ts";
import {
	listLocalFiles,
	localFileInfo,
} from "../../platform/files/localFiles.ts";
import { watchLocalFolder } from "../../platform/files/localFolders.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { startGates } from "../../platform/startGates.ts";
import {
	type ProjectFeatureKind,
	projectFeatureKinds,
} from "../../project/folders/projectFeatureKind.ts";

/** A film or photo as it was when the user saved it; its project may have changed since. */
export interface SavedItem {
	path: string;
	/** What made it. */
	kind: ProjectFeatureKind;
	isVideo: boolean;
	/** Milliseconds since 1970. */
	saved: number;
	name?: string;
	seconds?: number;
	cover?: string;
}

type Items = readonly SavedItem[];

const folderOf = (kind: ProjectFeatureKind) => `projects/${kind}/`;

let items: ValueNotifier<Items> | undefined;

/** What was saved to the device, kept up to date. */
export function savedMedia(): ValueNotifier<Items> {
	if (!items) {
		items = new ValueNotifier<Items>([]);
		void follow(items);
	}
	return items;
}

async function follow(items: ValueNotifier<Items>): Promise<void> {
	let latest = 0;
	const read = async () => {
		const number = ++latest;
		const found = await Promise.all(
			projectFeatureKinds.flatMap((kind) =>
				savedPaths(kind).map((path) => readItem(kind, path)),
			),
		);
		if (number === latest) items.value = found;
	};
	for (const kind of projectFeatureKinds)
		watchLocalFolder(folderOf(kind), () => void read());
	await read();
	await makeMissingCards(items.value);
}

/** The folders beside them hold their covers. */
const savedPaths = (kind: ProjectFeatureKind): string[] =>
	listLocalFiles(folderOf(kind)).filter(
		(path) => !path.slice(folderOf(kind).length).includes("/"),
	);

async function readItem(
	kind: ProjectFeatureKind,
	path: string,
): Promise<SavedItem> {
	const card = await readSavedCard(path);
	return {
		path,
		kind,
		isVideo: mediaKindOfPath(path) === "video",
		saved: localFileInfo(path)?.modified ?? 0,
		name: card?.name,
		seconds: card?.durationSec,
		cover: card && savedCoverPath(path),
	};
}

/** The page may have been closed before one got its own. */
async function makeMissingCards(items: Items): Promise<void> {
	const missing = items.filter(({ cover }) => !cover);
	if (!missing.length) return;
	await startGates.engine.whenInitGateDone();
	for (const { path } of missing) await makeSavedCard(path);
}
