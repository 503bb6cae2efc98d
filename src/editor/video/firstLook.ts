import type { FirstSight } from "../firstSights.ts";

/** Some players only load when they are told to play. */
const patienceMs = 2000;

/**
 * A plain player on a film that was just picked: it has the first picture before the engine
 * has looked into the file, and shows it until the engine takes over.
 */
export class FirstLook implements FirstSight {
	readonly element = document.createElement("video");
	/** Whether it will show a picture: known a moment before it does. */
	readonly hasPicture: Promise<boolean>;

	/** Resolves when it shows the picture, or has had its time. */
	readonly isShown: Promise<void>;

	constructor(file: File) {
		this.element.muted = true;
		this.element.playsInline = true;
		// All that "auto" reads on after the first picture would keep the page busy.
		this.element.preload = "metadata";
		this.element.src = URL.createObjectURL(file);
		this.hasPicture = new Promise((resolve) => {
			this.element.onloadedmetadata = () =>
				resolve(this.element.videoWidth > 0);
			this.element.onerror = () => resolve(false);
			setTimeout(resolve, patienceMs, false);
		});
		this.isShown = new Promise((resolve) => {
			this.element.onloadeddata = () => resolve();
			setTimeout(resolve, patienceMs);
		});
	}

	/** Gives the player back: phones have only a few. */
	end(): void {
		URL.revokeObjectURL(this.element.src);
		this.element.removeAttribute("src");
		this.element.load();
		this.element.remove();
	}
}
