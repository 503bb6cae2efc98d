import type { Stretch } from "../../../../../engine/photo/retouch/geometry.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import type { Steps } from "../../../tools/toolbox.ts";

/** What the open tool has done to the photo, change by change. */
export class Stretches implements Steps {
	readonly canUndo = new ValueNotifier(false);
	readonly canRedo = new ValueNotifier(false);

	#changes: (readonly Stretch[])[] = [];
	#count = 0;

	/** Hears of every change that is added, taken back or done again. */
	constructor(private readonly onChange: () => void) {}

	get all(): readonly Stretch[] {
		return this.#changes.slice(0, this.#count).flat();
	}

	add(change: readonly Stretch[]): void {
		if (!change.length) return;
		this.#changes = [...this.#changes.slice(0, this.#count), change];
		this.#goTo(this.#count + 1);
	}

	undo(): void {
		this.#goTo(this.#count - 1);
	}

	redo(): void {
		this.#goTo(this.#count + 1);
	}

	#goTo(count: number): void {
		this.#count = count;
		this.canUndo.value = count > 0;
		this.canRedo.value = count < this.#changes.length;
		this.onChange();
	}
}
