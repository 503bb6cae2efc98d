import type { Patch } from "../../../../../engine/photo/retouch/patch.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import type { Steps } from "../../../tools/toolbox.ts";
import type { Mask } from "../../mask/mask.ts";
import { storeMask } from "../../mask/storeMask.ts";
import type { PhotoSession } from "../../session/photoSession.ts";

/** Whoever lifts the finger for longer than this has mostly finished painting. */
const pauseMs = 250;

/**
 * Takes away what a mask covers, again and again. What comes in its place is worked out while
 * the user still looks at the mask, so that it goes at once. Undo takes back single strokes of
 * the mask, then what was erased, one after the other.
 */
export class Erasing implements Steps {
	readonly canUndo = new ValueNotifier(false);
	readonly canRedo = new ValueNotifier(false);

	#patches: Patch[] = [];
	/** So many of them are shown. */
	#count = 0;
	/** What comes where the mask is now. */
	#filling?: Promise<Patch | undefined>;
	#pause?: ReturnType<typeof setTimeout>;

	constructor(
		private readonly session: PhotoSession,
		readonly mask: Mask,
	) {
		mask.canUndo.listen(() => this.#tell());
		mask.canRedo.listen(() => this.#tell());
		mask.finished.listen(() => this.#prepare());
	}

	/** Does nothing while the mask is empty. */
	async erase(title: string): Promise<void> {
		const { session, mask } = this;
		if (mask.isEmpty.value) return;
		const filling = this.#fill();
		const patch = await session.work(title, () => filling);
		// The user went on painting.
		if (filling !== this.#filling) return;
		this.#filling = undefined;
		if (!patch) return;
		this.#patches = [...this.#patches.slice(0, this.#count), patch];
		this.#show(this.#count + 1);
		mask.forget();
	}

	undo(): void {
		if (this.mask.canUndo.value) this.mask.undo();
		else if (this.#count) this.#show(this.#count - 1);
	}

	redo(): void {
		if (this.mask.canRedo.value) this.mask.redo();
		else if (this.#count < this.#patches.length) this.#show(this.#count + 1);
	}

	#prepare(): void {
		this.#filling = undefined;
		clearTimeout(this.#pause);
		if (this.mask.isEmpty.value) return;
		this.#pause = setTimeout(() => {
			// Whoever asks for it hears of a failure then.
			this.#fill().catch(() => {});
		}, pauseMs);
	}

	#fill(): Promise<Patch | undefined> {
		clearTimeout(this.#pause);
		const { session, mask } = this;
		this.#filling ??= storeMask(session, mask).then((path) =>
			path ? session.fill(path) : undefined,
		);
		return this.#filling;
	}

	#show(count: number): void {
		this.#count = count;
		const retouch = this.#patches
			.slice(0, count)
			.map((patch) => ({ kind: "patch", ...patch }) as const);
		this.session.tryEdit(count ? { looks: [], retouch } : undefined);
		this.#tell();
	}

	#tell(): void {
		const { mask } = this;
		this.canUndo.value = mask.canUndo.value || this.#count > 0;
		this.canRedo.value =
			mask.canRedo.value || this.#count < this.#patches.length;
	}
}
