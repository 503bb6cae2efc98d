import type { Placement } from "../../../../../engine/photo/retouch/move.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import type { Steps } from "../../../tools/toolbox.ts";

/** Where a thing was put, one place after the other. */
export class Placements implements Steps {
	readonly canUndo = new ValueNotifier(false);
	readonly canRedo = new ValueNotifier(false);
	/** Also while fingers move the thing. */
	readonly now: ValueNotifier<Placement>;
	#all: readonly Placement[];
	#at = 0;

	/** Hears of every place where the thing stays. */
	constructor(
		private readonly first: Placement,
		private readonly onChange: (placement?: Placement) => void,
	) {
		this.now = new ValueNotifier(first);
		this.#all = [first];
	}

	/** The fingers are up. */
	keep(): void {
		const { value } = this.now;
		if (value === this.#all[this.#at]) return;
		this.#all = [...this.#all.slice(0, this.#at + 1), value];
		this.#goTo(this.#at + 1);
	}

	undo(): void {
		this.#goTo(this.#at - 1);
	}

	redo(): void {
		this.#goTo(this.#at + 1);
	}

	#goTo(at: number): void {
		const placement = this.#all[at];
		if (!placement) return;
		this.#at = at;
		this.now.value = placement;
		this.canUndo.value = at > 0;
		this.canRedo.value = at < this.#all.length - 1;
		this.onChange(placement === this.first ? undefined : placement);
	}
}
