import { useEffect, useState } from "react";
import {
	listLocalFiles,
	localFileInfo,
} from "../../platform/files/localFiles.ts";
import { watchLocalFolder } from "../../platform/files/localFolders.ts";

/** A film as it was when the user saved it; its project may have changed since. */
export interface SavedFilm {
	path: string;
	/** Milliseconds since 1970. */
	saved: number;
}

const folder = "projects/videoEdit/";

/** The films that were saved to the device, kept up to date. */
export function useSavedFilms(): SavedFilm[] {
	const [films, setFilms] = useState(listSavedFilms);
	useEffect(() => {
		const update = () => setFilms(listSavedFilms());
		update();
		return watchLocalFolder(folder, update);
	}, []);
	return films;
}

function listSavedFilms(): SavedFilm[] {
	return listLocalFiles(folder).map((path) => ({
		path,
		saved: localFileInfo(path)?.modified ?? 0,
	}));
}
