/** Some players only load when they are told to play. */
const patienceMs = 2000;

/**
 * A plain player on a film that was just picked: it has the first picture before the engine
 * has looked into the file, and shows it until the engine takes over.
 */
export class FirstLook {
	readonly element = document.createElement("video");
	/** Whether it has a picture; the browser may not be able to play the file. */
	readonly hasPicture: Promise<boolean>;

	constructor(file: File) {
		this.element.muted = true;
		this.element.playsInline = true;
		this.element.preload = "auto";
		this.element.src = URL.createObjectURL(file);
		this.hasPicture = new Promise((resolve) => {
			this.element.onloadeddata = () => resolve(true);
			this.element.onerror = () => resolve(false);
			setTimeout(resolve, patienceMs, false);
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

/** By the folder of the project that is being made. */
export const firstLooks = new Map<string, FirstLook>();
