type Listener = () => void;

/** A state holder: a plain object that tells its listeners when it changed. */
export class Notifier {
	#listeners = new Set<Listener>();
	#changes = 0;

	/** How often it has notified: whoever begins to listen learns what it missed. */
	get changes(): number {
		return this.#changes;
	}

	/** Calls `listener` after each change; returns what ends that. */
	listen = (listener: Listener): (() => void) => {
		this.#listeners.add(listener);
		return () => this.#listeners.delete(listener);
	};

	notify(): void {
		this.#changes++;
		for (const listener of [...this.#listeners]) listener();
	}
}

/** One observable value; setting an equal value tells nobody. */
export class ValueNotifier<T> extends Notifier {
	#value: T;

	constructor(value: T) {
		super();
		this.#value = value;
	}

	get value(): T {
		return this.#value;
	}

	set value(value: T) {
		if (Object.is(value, this.#value)) return;
		this.#value = value;
		this.notify();
	}
}
