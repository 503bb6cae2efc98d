import { startGates } from "../../app/start/startGates.ts";
import {
	filmCoverPath,
	makeFilmCard,
	readFilmCard,
} from "../../media/gallery/savedFilm.ts";
import {
	listLocalFiles,
	localFileInfo,
} from "../../platform/files/localFiles.ts";
import { watchLocalFolder } from "../../platform/files/localFolders.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { ValueNotifier } from "../../platform/notifier.ts";

/** A film as it was when the user saved it; its project may have changed since. */
export interface SavedFilm {
	path: string;
	/** Milliseconds since 1970. */
	saved: number;
	name?: string;
	seconds?: number;
	cover?: string;
}

const folder = "projects/videoEdit/";

let films: ValueNotifier<readonly SavedFilm[]> | undefined;

/** The films that were saved to the device, kept up to date. */
export function savedFilms(): ValueNotifier<readonly SavedFilm[]> {
	if (!films) {
		films = new ValueNotifier<readonly SavedFilm[]>([]);
		void follow(films);
	}
	return films;
}

async function follow(
	films: ValueNotifier<readonly SavedFilm[]>,
): Promise<void> {
	let latest = 0;
	const read = async () => {
		const number = ++latest;
		const found = await Promise.all(filmPaths().map(readFilm));
		if (number === latest) films.value = found;
	};
	watchLocalFolder(folder, () => void read());
	await read();
	await makeMissingCards(films.value);
}

function filmPaths(): string[] {
	return listLocalFiles(folder).filter(
		(path) => !path.slice(folder.length).includes("/"),
	);
}

async function readFilm(path: string): Promise<SavedFilm> {
	const card = await readFilmCard(path).catch(() => undefined);
	return {
		path,
		saved: localFileInfo(path)?.modified ?? 0,
		name: card?.name,
		seconds: card?.durationSec,
		cover: card && filmCoverPath(path),
	};
}

/** The page may have been closed before a film got its own. */
async function makeMissingCards(films: readonly SavedFilm[]): Promise<void> {
	const missing = films.filter(({ cover }) => !cover);
	if (!missing.length) return;
	await startGates.engine.whenInitGateDone();
	for (const { path } of missing)
		await makeFilmCard(path).catch((error) =>
			logWarning(`No picture of ${path}`, error),
		);
}
