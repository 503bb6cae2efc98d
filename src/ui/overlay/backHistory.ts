interface BackEntry {
	depth: number;
	memo: unknown;
}

function entryOf(state: unknown): BackEntry | undefined {
	const entry = (state as { back?: BackEntry } | null)?.back;
	return typeof entry?.depth === "number" ? entry : undefined;
}

/**
 * Keeps one entry of the browser's history for each thing that the phone's
 * back gesture can close, and tells when the user went back.
 *
 * Positions are absolute: an entry knows how many things were open when it was
 * made. So a dialog that closes by itself in the moment of a back gesture does
 * not take the screen beneath with it.
 */
export class BackHistory {
	#position = 0;
	#depth = 0;
	#last = 0;
	#heldOpen = false;
	#memo: unknown = null;
	#address: string | undefined;
	#follows = false;
	#settling = false;
	#travellingTo: number | undefined;
	#arrived: (() => void) | undefined;
	#wentBack: (depth: number, alreadyAnimated: boolean) => void;

	/** `wentBack` hears how many things may stay open. */
	constructor(wentBack: (depth: number, alreadyAnimated: boolean) => void) {
		this.#wentBack = wentBack;
	}

	/**
	 * Takes up the entry that this page stands on; returns the memo that a reload
	 * left there. The entries stay as they are until `follow` is called, so that
	 * what opens again finds its own: the browser's back skips entries that a
	 * page adds before the user has touched it.
	 */
	start(): unknown {
		const entry = entryOf(history.state);
		this.#position = this.#last = entry?.depth ?? 0;
		window.addEventListener("popstate", this.#moved);
		return entry?.memo ?? null;
	}

	follow(): void {
		this.#follows = true;
		void this.#settle();
	}

	stop(): void {
		this.#follows = false;
		window.removeEventListener("popstate", this.#moved);
	}

	/** The address that the app stands at, below its host. */
	get address(): string {
		return this.#address ?? location.pathname + location.search;
	}

	/** Entries that were made before have it, too, once the user is back there. */
	set address(address: string) {
		this.#address = address;
		history.replaceState(history.state, "", address);
	}

	/** So many things are open now; `memo` comes back after a reload. */
	set(depth: number, memo: unknown): void {
		this.#depth = depth;
		this.#memo = memo;
		void this.#settle();
	}

	/** Resolves when the browser's history agrees with what is open. */
	async settled(): Promise<void> {
		while (this.#settling || this.#position !== this.#depth)
			await new Promise((done) => setTimeout(done, 5));
	}

	/** The user went back, but what is open stays. */
	stayOpen(): void {
		this.#heldOpen = true;
		void this.#settle();
	}

	async #settle(): Promise<void> {
		if (this.#settling || !this.#follows) return;
		this.#settling = true;
		try {
			// What closes often opens the next thing at once: that takes over the entry.
			await new Promise((done) => setTimeout(done));
			while (this.#position !== this.#depth) {
				// After a refused step back the entries still lie ahead. Returning to
				// them is better than new ones, which the browser may skip later.
				const ahead = Math.min(this.#depth, this.#last);
				if (this.#position > this.#depth) await this.#travel(this.#depth);
				else if (this.#heldOpen && this.#position < ahead)
					await this.#travel(ahead);
				else this.#push();
			}
			this.#heldOpen = false;
			this.#write();
		} finally {
			this.#settling = false;
		}
	}

	#push(): void {
		this.#last = ++this.#position;
		history.pushState(this.#state(), "", this.#address);
	}

	#write(): void {
		const state = this.#state();
		const written = JSON.stringify(entryOf(history.state));
		const isThere =
			!this.#address ||
			new URL(this.#address, location.href).href === location.href;
		// Writing the same again takes a cheap phone most of a frame.
		if (isThere && JSON.stringify(state.back) === written) return;
		history.replaceState(state, "", this.#address);
	}

	#state() {
		return {
			...history.state,
			back: { depth: this.#position, memo: this.#memo },
		};
	}

	async #travel(depth: number): Promise<void> {
		this.#travellingTo = depth;
		let arrive = () => {};
		const arrived = new Promise<void>((done) => {
			arrive = done;
		});
		this.#arrived = arrive;
		const from = this.#position;
		const steps = depth - from;
		// A named entry stays the right one when the user goes back meanwhile.
		const nav = "navigation" in window ? window.navigation : undefined;
		const target =
			nav?.currentEntry && nav.entries()[nav.currentEntry.index + steps];
		// The event may come after that; unexpected, it would close what is open.
		const late = () => setTimeout(arrive, 200);
		if (nav && target) {
			const { committed, finished } = nav.traverseTo(target.key);
			finished?.then(late, arrive);
			// Both fail when another step comes between; nobody needs to hear it twice.
			committed?.catch(() => {});
		} else history.go(steps);
		// An entry that is gone answers nothing: go on from where we are.
		const giveUp = setTimeout(arrive, 1000);
		await arrived;
		clearTimeout(giveUp);
		this.#travellingTo = undefined;
		const reached = entryOf(history.state)?.depth ?? 0;
		this.#position = reached === from ? depth : reached;
	}

	#moved = (event: PopStateEvent): void => {
		const entry = entryOf(event.state);
		if (!entry) return;
		this.#position = entry.depth;
		if (entry.depth === this.#travellingTo) this.#arrived?.();
		else if (entry.depth < this.#depth)
			this.#wentBack(entry.depth, event.hasUAVisualTransition);
		// Forward to something that is closed: return.
		else void this.#settle();
	};
}
