/**
 * Photos that were just picked, by the folder of the project that is being made. The browser
 * shows them at the size of the screen long before all of their pixels are there.
 */
export const firstPhotos = new Map<string, HTMLImageElement>();

/** Begins to show a photo; nobody sees anything of one that the browser can't read. */
export function showFirst(photo: File, projectFolder: string): void {
	const image = new Image();
	image.alt = "";
	image.src = URL.createObjectURL(photo);
	image.onerror = () => image.remove();
	firstPhotos.set(projectFolder, image);
}
