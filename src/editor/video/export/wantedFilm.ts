let wantedOf: string | undefined;

/** Has the editor begin with the export when it opens this project next. */
export function wantFilm(projectFolder: string): void {
	wantedOf = projectFolder;
}

/** Whether the project was opened for its film; true once. */
export function takeWantedFilm(projectFolder: string): boolean {
	const isWanted = wantedOf === projectFolder;
	wantedOf = undefined;
	return isWanted;
}
