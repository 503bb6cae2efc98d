import { ValueNotifier } from "../../../../platform/notifier.ts";
import type { Steps } from "../../../tools/toolbox.ts";

/** How the open tool stands after each change to the photo, with all that its panel shows. */
export class Stretches<State> implements Steps {
	readonly canUndo = new ValueNotifier(false);
	readonly canRedo = new ValueNotifier(false);

	#states: readonly State[];
	#at = 0;

	constructor(
		first: State,
		/** Shows what undo or redo leads to. */
		private readonly onTurn: (state: State) => void,
	) {
		this.#states = [first];
	}

	get now(): State {
		return this.#states[this.#at] as State;
	}

	add(state: State): void {
		this.#states = [...this.#states.slice(0, this.#at + 1), state];
		this.#at++;
		this.#tell();
	}

	/** The panel stands otherwise, and the photo looks as before: there is nothing to take back. */
	replace(state: State): void {
		this.#states = this.#states.with(this.#at, state);
	}

	undo(): void {
		this.#turnTo(this.#at - 1);
	}

	redo(): void {
		this.#turnTo(this.#at + 1);
	}

	#turnTo(at: number): void {
		this.#at = at;
		this.#tell();
		this.onTurn(this.now);
	}

	#tell(): void {
		this.canUndo.value = this.#at > 0;
		this.canRedo.value = this.#at < this.#states.length - 1;
	}
}
