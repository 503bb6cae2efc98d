import {
	downloadAppFileToLocal,
	mediaSourceExists,
} from "../../backend/storage/storageFiles.ts";
import { logError } from "../../platform/log/appLog.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { showNetworkErrorNotice } from "../../ui/overlay/notices.ts";
import { isFile, itemFiles, itemId } from "./catalogItem.ts";
import type { MediaItem } from "./contentData.ts";

/**
 * Makes a choice take effect: may load something first, and then leaves it when
 * `signal` says that another choice was made meanwhile. Nothing stands for "none".
 */
export type OnChoose = (
	item: MediaItem | undefined,
	signal: AbortSignal,
) => unknown;

/** How it stands with an item: how much of it has arrived, from 0 to 1, or a word. */
type ItemState = "ready" | "missing" | "failed" | number;

/** The taps on a catalog: whatever was chosen last wins, however long the others take. */
export class CatalogChoice {
	/** Chosen and on its way; nothing while no choice is. */
	readonly pending = new ValueNotifier<{ item?: MediaItem } | undefined>(
		undefined,
	);
	#states = new Map<MediaItem, ValueNotifier<ItemState>>();
	#brought = new Set<MediaItem>();
	#latest = new AbortController();
	#chosen = Promise.resolve();

	stateOf(item: MediaItem): ValueNotifier<ItemState> {
		let state = this.#states.get(item);
		if (!state) {
			const isHere = itemFiles(item).filter(isFile).every(mediaSourceExists);
			state = new ValueNotifier<ItemState>(isHere ? "ready" : "missing");
			this.#states.set(item, state);
		}
		return state;
	}

	choose(item: MediaItem | undefined, onChoose: OnChoose): Promise<void> {
		this.#chosen = this.#choose(item, onChoose);
		return this.#chosen;
	}

	/** The last choice has taken effect, or has failed. */
	whenChosen(): Promise<void> {
		return this.#chosen;
	}

	async #choose(
		item: MediaItem | undefined,
		onChoose: OnChoose,
	): Promise<void> {
		this.#latest.abort();
		this.#latest = new AbortController();
		const { signal } = this.#latest;
		this.pending.value = { item };
		try {
			if (item) await this.#bring(item);
			if (!signal.aborted) await onChoose(item, signal);
		} catch (error) {
			if (signal.aborted) return;
			logError("A choice of the catalog could not be used", error);
			if (item) this.stateOf(item).value = "failed";
			if (!navigator.onLine) void showNetworkErrorNotice();
		} finally {
			if (!signal.aborted) this.pending.value = undefined;
		}
	}

	/** The panel is gone: a choice that is still loading is given up. */
	leave(): void {
		this.#latest.abort();
	}

	async #bring(item: MediaItem): Promise<void> {
		if (this.#brought.has(item)) return;
		const state = this.stateOf(item);
		const files = itemFiles(item).filter(isFile);
		const shares = files.map(() => 0);
		const isHere = await Promise.all(
			files.map((file, at) =>
				downloadAppFileToLocal(file, {
					onProgress: (share) => {
						shares[at] = share;
						state.value =
							shares.reduce((sum, share) => sum + share, 0) / files.length;
					},
				}),
			),
		);
		if (isHere.includes(false)) {
			state.value = "failed";
			throw new Error(`${itemId(item)} could not be loaded`);
		}
		state.value = "ready";
		this.#brought.add(item);
	}
}
