import {
	type MaskPicture,
	readMask,
} from "../../../../../engine/mask/maskPicture.ts";
import type { Patch } from "../../../../../engine/photo/retouch/patch.ts";
import { sizeWithin } from "../../../../../engine/render/placement.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import { logError } from "../../../../platform/log/appLog.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { showErrorToast } from "../../../../ui/overlay/toasts.ts";
import type { Mask, Place } from "../../../mask/mask.ts";
import { TappedThings } from "../../../mask/tappedThings.ts";
import type { Steps } from "../../../tools/toolbox.ts";
import { facesOf } from "../../faces/facesOf.ts";
import { lookAtPhoto } from "../../mask/lookAtPhoto.ts";
import { storeMask } from "../../mask/storeMask.ts";
import type { PhotoSession } from "../../session/photoSession.ts";

/** Whoever lifts the finger for longer than this has mostly finished painting. */
const pauseMs = 250;

interface Filled {
	patch: Patch;
	/** People may see that something was there: they hear of it before they keep it. */
	isDoubtful: boolean;
}

interface Erased {
	patch: Patch;
	/** What was selected, small. */
	mask: MaskPicture;
}

/**
 * Takes away what a mask covers, again and again. What comes in its place is worked out while
 * the user still looks at the mask, so that it goes at once. Undo takes back single strokes of
 * the mask, then what was erased, one after the other.
 */
export class Erasing implements Steps {
	readonly canUndo = new ValueNotifier(false);
	readonly canRedo = new ValueNotifier(false);
	/** What is gone, the latest at the end. */
	readonly erased = new ValueNotifier<readonly Erased[]>([]);
	/** What a tap selects. */
	readonly things: TappedThings;

	/** With what was taken back. */
	#all: readonly Erased[] = [];
	/** What comes where the mask is now. */
	#filling?: Promise<Filled | undefined>;
	/** It is known, and ✓ would put it there. */
	#isFilled = false;
	#pause?: ReturnType<typeof setTimeout>;

	constructor(
		private readonly session: PhotoSession,
		readonly mask: Mask,
		/** Taps select letters, and no things. */
		private readonly areLetters = false,
	) {
		this.things = new TappedThings(mask, lookAtPhoto(session), "things");
		// What fits into a hole depends on who stands beside it.
		void facesOf(session).catch(() => {});
		mask.canUndo.listen(() => this.#tell());
		mask.canRedo.listen(() => this.#tell());
		mask.finished.listen(() => this.#prepare());
	}

	/** Does nothing while the mask is empty. */
	async erase(title: string): Promise<void> {
		const { session, mask } = this;
		if (mask.isEmpty.value) return;
		const filling = this.#fill();
		const filled = await session.work(title, () => filling);
		// The user went on painting.
		if (filling !== this.#filling) return;
		this.#filling = undefined;
		if (!filled) return;
		const { patch, isDoubtful } = filled;
		const small = readMask(mask.canvas, sizeWithin(mask.canvas, 512));
		this.#all = [...this.erased.value, { patch, mask: small }];
		this.#show(this.#all.length);
		// Without the mask, what shall go would be seen once more.
		await session.whenShown();
		mask.forget();
		if (isDoubtful) session.toolbox.refuse(appStrings.hardToFill);
	}

	/**
	 * Works out what comes where something is still selected: ✓ lets that go, too. False when it
	 * was cancelled or has failed.
	 */
	async fillSelected(title: string): Promise<boolean> {
		if (this.mask.isEmpty.value || this.#isFilled) return true;
		const filling = this.#fill();
		const isFilled = await this.session.work(title, async () => {
			const filled = await filling;
			// The panel closes with it.
			if (filled?.isDoubtful) void showErrorToast(appStrings.hardToFill);
			return true;
		});
		// The user went on painting.
		if (filling !== this.#filling) return false;
		if (!isFilled) this.#filling = undefined;
		return isFilled ?? false;
	}

	/** The tool is closed: what comes too late has no place any more. */
	end(): void {
		clearTimeout(this.#pause);
		this.#filling = undefined;
	}

	/** Whether what was at a place is gone. */
	isErased({ x, y }: Place): boolean {
		return this.erased.value.some(({ mask: { width, height, alpha } }) => {
			const at = Math.floor(y * height) * width + Math.floor(x * width);
			return (alpha[at] ?? 0) > 127;
		});
	}

	undo(): void {
		// It was about what goes now.
		this.session.toolbox.refusal.value = undefined;
		if (this.mask.canUndo.value) this.mask.undo();
		else this.#show(this.erased.value.length - 1);
	}

	redo(): void {
		if (this.mask.canRedo.value) this.mask.redo();
		else this.#show(this.erased.value.length + 1);
	}

	#prepare(): void {
		if (this.#filling) this.#try();
		this.#filling = undefined;
		clearTimeout(this.#pause);
		if (this.mask.isEmpty.value) return;
		this.#pause = setTimeout(() => {
			// Whoever asks for it hears of a failure then.
			this.#fill().catch(() => {});
		}, pauseMs);
	}

	#fill(): Promise<Filled | undefined> {
		clearTimeout(this.#pause);
		const { session, mask, things } = this;
		if (this.#filling) return this.#filling;
		const around = things.areAll ? things.surroundings() : undefined;
		const leaving = this.areLetters ? this.#leaveGround() : Promise.resolve();
		// All that was painted goes when nobody can tell its letters.
		const filling = leaving.catch(logFailure).then(async () => {
			// Who paints decides whether a shadow goes, too.
			const isLetters = this.areLetters && !mask.isPainted;
			const path = await storeMask(session, mask);
			const filled =
				path && (await session.fill(path, await around, isLetters));
			if (!filled) return undefined;
			const { patch, isPoor } = filled;
			// Whoever keeps the photo as it is wants what is selected to go, too.
			if (filling === this.#filling) this.#try(patch);
			return { patch, isDoubtful: isPoor };
		});
		this.#filling = filling;
		return filling;
	}

	/** Of a sign that was painted over, only the letters shall go. */
	async #leaveGround(): Promise<void> {
		const { session, mask } = this;
		const { painted } = mask;
		if (!painted) return;
		const patches = this.erased.value.map(({ patch }) => patch);
		const found = await modelEngine.calls.lettersUnder(
			await session.picture(patches.length ? editWith(patches) : undefined),
			painted.picture,
		);
		if (!found || !mask.refine(painted, found.mask)) return;
		if (!found.areClear) session.toolbox.refuse(appStrings.groundGoesToo);
	}

	/** Shows the photo without what is gone; `next` only goes with the user's ✓. */
	#try(next?: Patch): void {
		const { session, erased } = this;
		const patches = erased.value.map(({ patch }) => patch);
		const gone = patches.length ? editWith(patches) : undefined;
		this.#isFilled = next !== undefined;
		if (next)
			session.offerEdit(editWith([...patches, next]), editWith(patches), gone);
		else session.tryEdit(gone);
	}

	#show(count: number): void {
		this.erased.value = this.#all.slice(0, Math.max(0, count));
		this.#try();
		this.#tell();
	}

	#tell(): void {
		const { mask, erased } = this;
		this.canUndo.value = mask.canUndo.value || erased.value.length > 0;
		this.canRedo.value =
			mask.canRedo.value || erased.value.length < this.#all.length;
	}
}

const logFailure = (error: unknown) =>
	logError("Letters were not told from what was painted over", error);

const editWith = (patches: readonly Patch[]) => ({
	looks: [],
	retouch: patches.map((patch) => ({ kind: "patch", ...patch }) as const),
});
