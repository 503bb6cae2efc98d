import { Notifier } from "../../platform/notifier.ts";

/** What the app-wide actions and dialogs tell the screens beneath them. */
export class EditorSharedState extends Notifier {
	#overlayVisible = false;
	#openModals = 0;
	#loadingMessage: string | undefined;

	/** The processing overlay shows; taps go nowhere meanwhile. */
	get overlayVisible(): boolean {
		return this.#overlayVisible;
	}

	set overlayVisible(visible: boolean) {
		this.#overlayVisible = visible;
		this.notify();
	}

	/** A dialog is open, which takes precedence over the processing overlay. */
	get modalOpen(): boolean {
		return this.#openModals > 0;
	}

	modalOpened(): void {
		this.#openModals++;
		this.notify();
	}

	modalClosed(): void {
		this.#openModals--;
		this.notify();
	}

	/** What the processing overlay says. */
	get loadingMessage(): string | undefined {
		return this.#loadingMessage;
	}

	set loadingMessage(message: string | undefined) {
		this.#loadingMessage = message;
		this.notify();
	}
}

export const editorSharedState = new EditorSharedState();
