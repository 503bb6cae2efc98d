/**
 * A switch that is stored elsewhere. It shows each tap at once, and writes one after the
 * other, so that quick taps end with the last one. What can't be written goes back.
 */
export class LastWish {
	#stored: boolean;
	#shown: boolean;
	#writing?: Promise<void>;

	constructor(
		isOn: boolean,
		private readonly options: {
			show: (isOn: boolean) => void;
			write: (isOn: boolean) => Promise<void>;
		},
	) {
		this.#stored = isOn;
		this.#shown = isOn;
	}

	get isWriting(): boolean {
		return this.#writing !== undefined;
	}

	/** It was changed elsewhere; what the user does here counts more. */
	note(isOn: boolean): void {
		if (this.isWriting) return;
		this.#stored = isOn;
		this.#shown = isOn;
	}

	/** Fails when it can't be stored, and shows again what was stored last. */
	set(isOn: boolean): Promise<void> {
		this.#show(isOn);
		this.#writing ??= this.#write().finally(() => {
			this.#writing = undefined;
		});
		return this.#writing;
	}

	#show(isOn: boolean): void {
		if (isOn === this.#shown) return;
		this.#shown = isOn;
		this.options.show(isOn);
	}

	async #write(): Promise<void> {
		while (this.#shown !== this.#stored) {
			const wanted = this.#shown;
			try {
				await this.options.write(wanted);
				this.#stored = wanted;
			} catch (error) {
				this.#show(this.#stored);
				throw error;
			}
		}
	}
}
