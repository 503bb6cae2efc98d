/** What was found out about the faces in a project's films. */
export const facesFolder = (projectFolder: string) =>
	`${projectFolder}proc/faces/`;
