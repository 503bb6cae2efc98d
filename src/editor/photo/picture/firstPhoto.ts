/**
 * Photos that were just picked, by the folder of the project that is being made. The browser
 * shows them at the size of the screen long before all of their pixels are there.
 */
export const firstPhotos = new Map<string, HTMLImageElement>();

/** Showing a larger one would take memory that the engine needs for the same photo. */
const mostPixels = 20_000_000;

/** Begins to show a photo; nobody sees anything of one that the browser can't read. */
export function showFirst(photo: File, projectFolder: string): void {
	const image = new Image();
	image.alt = "";
	image.style.display = "none";
	image.onload = () => {
		if (image.naturalWidth * image.naturalHeight <= mostPixels)
			image.style.display = "";
	};
	image.src = URL.createObjectURL(photo);
	image.onerror = () => image.remove();
	firstPhotos.set(projectFolder, image);
}
