import type { ReactNode } from "react";
import { Notifier } from "../../platform/notifier.ts";
import { BackHistory } from "./backHistory.ts";
import { openerNow } from "./focus.ts";

/** A panel has no frame of its own: it is a part of a screen that back closes. */
type LayerKind = "screen" | "dialog" | "sheet" | "panel";

/** What opens a screen again after a reload. */
export interface SavedScreen {
	route: string;
	args: Record<string, unknown>;
}

interface LayerOptions<R> {
	kind: LayerKind;
	/** What is shown; it may be made with the call that closes it. */
	content?: ReactNode | ((close: (result?: R) => void) => ReactNode);
	/** The route's name, for screens. */
	name?: string;
	saved?: SavedScreen;
	/** Read out when it opens; without one the first heading serves. */
	label?: string;
	/** Whether a tap outside and Escape close it. */
	dismissible?: boolean;
	barrierColor?: string;
	/** The side from which a screen moves in; the end when absent. */
	from?: "start";
}

/** One open screen, dialog, sheet or panel. It closes itself and nothing else. */
export class Layer<R = unknown> {
	readonly id = crypto.randomUUID();
	readonly content: ReactNode;
	/** Its result, or nothing when it was dismissed. */
	readonly closed: Promise<R | undefined>;
	/** Takes the place of closing when the user goes back, for as long as it is set. */
	onBack: (() => void) | undefined;
	/** What had the focus before. */
	readonly opener = openerNow();
	isOpen = true;
	/** How it goes from sight: "gone" when the browser has shown that already. */
	exit: "moving" | "fading" | "gone" = "moving";
	#resolve!: (result: R | undefined) => void;

	constructor(
		readonly options: LayerOptions<R>,
		readonly stack: LayerStack,
	) {
		this.closed = new Promise((resolve) => {
			this.#resolve = resolve;
		});
		this.content =
			typeof options.content === "function"
				? options.content(this.close)
				: options.content;
	}

	/** Closes this layer, wherever it lies. The first screen stays. */
	close = (result?: R): void => {
		if (!this.isOpen || this.stack.first === this) return;
		this.isOpen = false;
		this.stack.remove(this as Layer);
		this.#resolve(result);
	};
}

type LayerChange = (
	action: "push" | "pop" | "remove" | "replace",
	layer: Layer,
	/** The one below, or the one that was replaced. */
	other: Layer | undefined,
) => void;

/** Everything that is open, from the first screen up, tied to the phone's back gesture. */
export class LayerStack extends Notifier {
	/** The screen that the app rests on. Going back from it leaves the app. */
	first: Layer | undefined;
	/** What lies open above the first screen, the top one last. */
	open: readonly Layer[] = [];
	/** Closed ones that are still moving out. */
	leaving: readonly Layer[] = [];
	/** While this answers true, going back does nothing. */
	isBlocked: () => boolean = () => false;
	#changes = new Set<LayerChange>();
	#back = new BackHistory((keep, alreadyAnimated) =>
		this.#wentBack(keep, alreadyAnimated),
	);

	/** Ties the stack to this page's history, once `reopen` has shown the screens that a reload left open. */
	async connect(
		reopen: (screens: SavedScreen[]) => Promise<unknown> | undefined = () =>
			undefined,
	): Promise<void> {
		const saved = this.#back.start() as SavedScreen[] | null;
		await reopen(saved ?? []);
		this.#back.follow();
	}

	disconnect(): void {
		this.#back.stop();
	}

	/** What a reload opens: a link that was followed is none any more, wherever the user goes back to. */
	get address(): string {
		return this.#back.address;
	}

	set address(address: string) {
		this.#back.address = address;
	}

	settled(): Promise<void> {
		return this.#back.settled();
	}

	/** Calls `change` for each layer that opens or closes; returns what ends that. */
	observe(change: LayerChange): () => void {
		this.#changes.add(change);
		return () => this.#changes.delete(change);
	}

	get top(): Layer | undefined {
		return this.open.at(-1) ?? this.first;
	}

	show<R>(options: LayerOptions<R>): Layer<R> {
		const layer = new Layer<R>(options, this);
		const below = this.top;
		this.open = [...this.open, layer as Layer];
		this.#changed("push", layer as Layer, below);
		return layer;
	}

	/** Puts a screen under everything, in place of the first one. */
	showFirst(options: Omit<LayerOptions<never>, "kind">): void {
		const old = this.first;
		this.first = new Layer({ ...options, kind: "screen" }, this) as Layer;
		if (old) {
			old.isOpen = false;
			old.exit = "fading";
			this.leaving = [...this.leaving, old];
		}
		this.#changed(old ? "replace" : "push", this.first, old);
	}

	/** Closes everything above the first screen. */
	closeToFirst(): void {
		for (const layer of [...this.open].reverse()) layer.close();
	}

	/** Closes a layer as the back gesture does the top one. The first screen stays. */
	back(layer = this.open.at(-1)): void {
		if (!layer || this.isBlocked()) return;
		if (layer.onBack) layer.onBack();
		else layer.close();
	}

	/** @internal Called by the layer when it closes. */
	remove(layer: Layer): void {
		const at = this.open.indexOf(layer);
		if (at < 0) return;
		const wasTop = at === this.open.length - 1;
		this.open = this.open.filter((other) => other !== layer);
		if (layer.options.kind !== "panel") this.leaving = [...this.leaving, layer];
		this.#changed(
			wasTop ? "pop" : "remove",
			layer,
			this.open[at - 1] ?? this.first,
		);
	}

	/** @internal Called by the view when the layer has moved out. */
	gone(layer: Layer): void {
		this.leaving = this.leaving.filter((other) => other !== layer);
		this.notify();
	}

	#wentBack(keep: number, alreadyAnimated: boolean): void {
		// What opens because one of them closes stays.
		for (const layer of this.open.slice(keep).reverse()) {
			if (this.isBlocked() || layer.onBack) {
				this.#back.stayOpen();
				if (!this.isBlocked()) layer.onBack?.();
				return;
			}
			if (alreadyAnimated) layer.exit = "gone";
			layer.close();
		}
	}

	/** The screens that can open again in a new page: those above a lost one are lost too. */
	get reopenable(): SavedScreen[] {
		const screens = this.open.filter(
			({ options }) => options.kind === "screen",
		);
		const lost = screens.findIndex(({ options }) => !options.saved);
		const kept = lost < 0 ? screens : screens.slice(0, lost);
		return kept.flatMap(({ options }) => options.saved ?? []);
	}

	/** Whoever comes back from another site's page finds these, as after a reload. */
	async noteForReturn(screens: readonly SavedScreen[]): Promise<void> {
		this.#back.set(this.open.length, screens);
		await this.settled();
	}

	#changed(
		action: Parameters<LayerChange>[0],
		layer: Layer,
		other: Layer | undefined,
	): void {
		this.#back.set(this.open.length, this.reopenable);
		for (const change of this.#changes) change(action, layer, other);
		this.notify();
	}
}

/** The app's one stack. */
export const layers = new LayerStack();
