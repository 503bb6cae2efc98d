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
	const element = new Image();
	element.alt = "";
	element.hidden = true;
	element.onload = () => {
		element.hidden = false;
	};
	element.onerror = () => element.remove();
	const addresses: string[] = [];
	const addressOf = (picture: Blob) => {
		const address = URL.createObjectURL(picture);
		addresses.push(address);
		return address;
	};
	const whole = new Image();
	whole.onload = async () => {
		if (whole.naturalWidth * whole.naturalHeight > mostPixels) return;
		await whole.decode().catch(() => {});
		element.src = whole.src;
	};
	whole.src = addressOf(photo);
	preparePhotoEngine()
		.calls.cameraPreview(photo)
		.then((small) => {
			if (small && !element.src) element.src = addressOf(small);
		})
		.catch(() => {});
	firstSights.set(projectFolder, {
		element,
		end() {
			for (const address of addresses) URL.revokeObjectURL(address);
			element.remove();
		},
	});
}
