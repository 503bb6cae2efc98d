import { preparePhotoEngine } from "../../../native/photoEngine.ts";
import { firstSights } from "../../firstSights.ts";

/** Showing a larger one would take memory that the engine needs for the same photo. */
const mostPixels = 20_000_000;

/**
 * Begins to show a photo that was just picked: at once the small picture that its camera has
 * put into the file, then all of it as the browser shows it, long before the engine has its
 * pixels. Nobody sees anything of one that can't be read.
 */
export function showFirst(photo: File, projectFolder: string): void {
	const small = hiddenImage();
	const whole = hiddenImage();
	const sight = {
		element: small as HTMLElement,
		end() {
			for (const image of [small, whole]) {
				URL.revokeObjectURL(image.src);
				image.remove();
			}
		},
	};
	firstSights.set(projectFolder, sight);
	small.onload = () => {
		small.hidden = false;
	};
	whole.onload = async () => {
		if (whole.naturalWidth * whole.naturalHeight > mostPixels) return;
		// Nothing comes between the two.
		if (!small.hidden) await whole.decode().catch(() => {});
		whole.hidden = false;
		small.replaceWith(whole);
		sight.element = whole;
	};
	whole.src = URL.createObjectURL(photo);
	preparePhotoEngine()
		.calls.cameraPreview(photo)
		.then((picture) => {
			const isLate = !whole.hidden || firstSights.get(projectFolder) !== sight;
			if (picture && !isLate) small.src = URL.createObjectURL(picture);
		})
		.catch(() => {});
}

function hiddenImage(): HTMLImageElement {
	const image = new Image();
	image.alt = "";
	image.hidden = true;
	return image;
}
