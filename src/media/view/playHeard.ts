/** Plays a film with its sound, and without where the browser wants a tap for it. */
export async function playHeard(film: HTMLVideoElement): Promise<void> {
	film.muted = false;
	try {
		await film.play();
	} catch (error) {
		// Others come from a film that was left before it began.
		if (!(error instanceof DOMException && error.name === "NotAllowedError"))
			return;
		film.muted = true;
		await film.play().catch(() => {});
	}
}
