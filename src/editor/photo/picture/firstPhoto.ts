import { firstSights } from "../../firstSights.ts";

/** Showing a larger one would take memory that the engine needs for the same photo. */
const mostPixels = 20_000_000;

/**
 * Begins to show a photo that was just picked: the browser has it at the size of the screen
 * long before all of its pixels are there. Nobody sees anything of one that it can't read.
 */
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
	firstSights.set(projectFolder, {
		element: image,
		end() {
			URL.revokeObjectURL(image.src);
			image.remove();
		},
	});
}
